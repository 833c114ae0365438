#include "coreobjects/records/calendar.h"

namespace CoreObjects {

static const RegisterRecords<LoginRewardItem, News, Notification, Season, ZodiacActivity> s_Registered;

} // namespace CoreObjects
