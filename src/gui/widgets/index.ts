import './Widget';
import './Dialog';
import './Button';
import './Panel';
import './Titlebar';
