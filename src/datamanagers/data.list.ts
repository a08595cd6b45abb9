/** The data manager, what keeps files on the device, and the settings. */
import './missing/NeededLoads';
import './DataManager';
import '../helpers/shell/Settings';
