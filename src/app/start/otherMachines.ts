// They listen to what is sold and stored from the moment that they are loaded.
import '../../backup/BackupSyncService';
import '../../cloud/sales/SorvakSaleSyncService';
import '../../customer_display/followProfile';
import '../../mesh/MultiCaisseSyncService';
import '../../printing/printForOthers';
