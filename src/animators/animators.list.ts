/** What plays motions. */
import './CameraAnimator';
import './GeometryAnimator';
import './SkeletonAnimator';
import './ObjectAnimator';
