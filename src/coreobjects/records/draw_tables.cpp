/*
 * Turns a list of category names into record classes, one DrawTable instantiation for each name,
 * and registers them together. The classes share their fields and differ only in category.
 */
#include "coreobjects/records/draw_tables.h"

namespace CoreObjects {

// Expands the pack of names into one DrawTable type each; CategoryName's consteval constructor
// lets a plain string literal serve as the template argument.
template <CategoryName... Names> using RegisterDrawTables = RegisterRecords<DrawTable<Names>...>;

static const RegisterDrawTables<
    "GashaponAlien", "GashaponAssign1", "GashaponAssign2", "GashaponAssign3", "GashaponAssign4", "GashaponAssign5",
    "GashaponAssign6", "GashaponAssign7", "GashaponAssign8", "GashaponAssign9", "GashaponAssign10", "GashaponAssign11",
    "GashaponAssign12", "GashaponAssign13", "GashaponAssign14", "GashaponAssign15", "GashaponAssign16",
    "GashaponAssign17", "GashaponAssign18", "GashaponAssign19", "GashaponAssign20", "GashaponBoss", "GashaponBounty",
    "GashaponConfig", "GashaponEvent", "GashaponLureCom0", "GashaponLureCom1", "GashaponLureCom2", "GashaponLureCom3",
    "GashaponLureCom4", "GashaponLureCom5", "GashaponLureEpic0", "GashaponLureEpicMix", "GashaponLureLeg0",
    "GashaponLureLegMix", "GashaponLureRare0", "GashaponLureRare1", "GashaponLureRare2", "GashaponLureRare3",
    "GashaponLureRare4", "GashaponLureRare5", "GashaponPermanent">
    s_DrawTables;

} // namespace CoreObjects
