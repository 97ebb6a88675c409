/*
 * Ties the achievement file and the two unlocking files to their records, without any check on the
 * rows. The achievements are read silently, while the other two log a parse error together with
 * the file's name.
 */
#include "data/Unlocks.h"

// Amounts such as count, exp and gold stay texts here; a bare 5 in the file arrives as "5", and
// whoever calculates with them must convert.
const Table<DailyTaskInfoClass> readDailyTaskInfoJson{
    {"ID", &DailyTaskInfoClass::ID},
    {"cate", &DailyTaskInfoClass::cate},
    {"PreID", &DailyTaskInfoClass::PreID},
    {"type", &DailyTaskInfoClass::type},
    {"count", &DailyTaskInfoClass::count},
    {"target", &DailyTaskInfoClass::target},
    {"rewardItem", &DailyTaskInfoClass::rewardItem},
    {"rewardTile", &DailyTaskInfoClass::rewardTile},
    {"exp", &DailyTaskInfoClass::exp},
    {"gold", &DailyTaskInfoClass::gold},
    {"diamond", &DailyTaskInfoClass::diamond},
    {"crystal", &DailyTaskInfoClass::crystal},
    {"title", &DailyTaskInfoClass::title},
    {"des", &DailyTaskInfoClass::des},
};

const Table<itemUnlockInfo> readItemUnlockInfoJson{
    ReadLog::tagged,
    {
        {"itemID", &itemUnlockInfo::itemID},
        {"taskID", &itemUnlockInfo::taskID},
        {"unlockStage", &itemUnlockInfo::unlockStage},
    },
};

const Table<shopUnlockStarNumInfoClass> readShopUnlockStarNumInfoJson{
    ReadLog::tagged,
    {
        {"stage", &shopUnlockStarNumInfoClass::stage},
        {"unlockStar", &shopUnlockStarNumInfoClass::unlockStar},
    },
};
