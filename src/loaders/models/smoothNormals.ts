/**
 * A normal for each vertex: the mean of its faces', weighted by their areas. The scene library's own way gives the same,
 * but took a third of the time in which a zone is read.
 */
export function smoothNormals(vertices: Float32Array, faces: ArrayLike<number>): Float32Array {
  const normals = new Float32Array(vertices.length);
  for (let face = 0; face < faces.length; face += 3) {
    const a = faces[face] * 3;
    const b = faces[face + 1] * 3;
    const c = faces[face + 2] * 3;
    const ux = vertices[b] - vertices[a];
    const uy = vertices[b + 1] - vertices[a + 1];
    const uz = vertices[b + 2] - vertices[a + 2];
    const vx = vertices[c] - vertices[a];
    const vy = vertices[c + 1] - vertices[a + 1];
    const vz = vertices[c + 2] - vertices[a + 2];
    for (let corner = face; corner < face + 3; corner++) {
      const at = faces[corner] * 3;
      normals[at] += uy * vz - uz * vy;
      normals[at + 1] += uz * vx - ux * vz;
      normals[at + 2] += ux * vy - uy * vx;
    }
  }
  for (let at = 0; at < normals.length; at += 3) {
    const length = Math.sqrt(normals[at] ** 2 + normals[at + 1] ** 2 + normals[at + 2] ** 2) || 1;
    for (let axis = at; axis < at + 3; axis++) normals[axis] /= length;
  }
  return normals;
}
