/*
 * Turns cells of the config tables into asset paths. ReferenceColumns pairs a column with a path
 * pattern and, where needed, a condition on the row. FindTableReferences uses the file's key to
 * find the description of its table, then reads the text row by row and tries each entry of the
 * list on each row. To cover another column, it is enough to add an entry.
 */
#include "pack/table_references.h"

#include <algorithm>
#include <boost/algorithm/string/replace.hpp>

#include "config/csv.h"
#include "config/table.h"
#include "config/tables/enums.h"

namespace pack {
namespace {

using Configs::EquipPart, Configs::FashionPart, Configs::SysItemType;

constexpr std::string_view Tables = "assetraw/datatable/";

// Selects the rows of a table that contain an object of this kind.
struct Kind {
    // The constructors are not explicit, so an entry can simply end with EquipPart::Racket. The
    // enum's type selects the column to compare: ItemType for SysItemType, Part for the other two.
    constexpr Kind() = default;
    constexpr Kind(SysItemType type) : column("ItemType"), value(static_cast<int>(type)) {}
    constexpr Kind(EquipPart part) : column("Part"), value(static_cast<int>(part)) {}
    constexpr Kind(FashionPart part) : column("Part"), value(static_cast<int>(part)) {}

    std::string_view column;  // empty: all rows
    int value = 0;
};

// A column that refers to assets. Its value replaces {} in the path. Empty values and 0 are
// ignored.
struct ReferenceColumn {
    // The table's name, a dot, and the name of the field, not that of the column in the schema:
    // "Coach.Id".
    std::string_view column;
    // Each {} is replaced, not just the first, so a folder and the file in it can share the value.
    std::string_view path;
    Kind kind = {};
};

// Both macros expand to string literals, which the compiler joins with their neighbours, so the
// finished paths can be constexpr.
#define UI "AssetRaw/Texture/ui_textures/"
// CHARACTER("male01", "Hair") with the value 7 gives
// "AssetRaw/Art/Character/male01/ingame/Model/Hair/male01_ingame_7/male01_ingame_7.prefab".
#define CHARACTER(SEX, PART)                                                      \
    "AssetRaw/Art/Character/" SEX "/ingame/Model/" PART "/" SEX "_ingame_{}/" SEX \
    "_ingame_{}.prefab"

constexpr ReferenceColumn ReferenceColumns[] = {
    {"Attributes1.Id", UI "attribute/ui_icon_att_{}.png"},
    {"AudioConf.AudioName", "AssetRaw/Audio/SFX/{}"},
    {"AvatarConf.Icon", UI "ui_avatar/{}.png"},
    {"Box.Id", UI "item_tex/item{}_Disabled.png"},
    {"ChallengeClubchairmanConf.BackgroundMap", "Scenes/BattleScenes/{}.scene"},
    {"ChapterConf.BackgroundImage", "{}"},
    {"ChapterConf.BackgroundMap", "Scenes/BattleScenes/{}.scene"},
    {"ChapterConf.ChapterAbbreviation", "{}"},
    {"Coach.Id", UI "avatar_coach_square/avatar_coach_square_{}.png"},
    {"Coach.Id", UI "icon_coach/Instructor_img_{}.png"},
    {"Coach.Id", UI "img_coach/img_coach_{}.png"},
    {"Coach.Id", UI "skill_coach/skill_coach_{}.png"},
    {"Coach.Type", UI "UI_Instructor/instructor/Instructor_icon_{}.png"},
    {"CoachTrain.TrainIcon", UI "UI_Instructor/instructor/{}.png"},
    {"Consumable.Resource", UI "item_tex/{}.png"},
    {"Equip1.Id", UI "item_tex/equip_icon_{}.png", EquipPart::Racket},
    {"Equip1.Id", UI "item_tex/equip_icon_{}_1.png", EquipPart::Shoes},
    {"Equip1.Id", UI "item_tex/equip_icon_{}_2.png", EquipPart::Shoes},
    {"Equip1.Id", UI "item_tex/equip_icon_{}.png", EquipPart::Bottle},
    {"Equip1.Id", UI "item_tex/equip_icon_{}.png", EquipPart::ProteinPowder},
    {"Equip1.Path", "AssetRaw/Prop/Racket/{}/Prefab/{}.prefab", EquipPart::Racket},
    {"Equip1.Path", CHARACTER("female01", "Shoes"), EquipPart::Shoes},
    {"Equip1.Path", CHARACTER("male01", "Shoes"), EquipPart::Shoes},
    {"Equip1.Path", "AssetRaw/Prop/Bottle/{}/Prefab/{}.prefab", EquipPart::Bottle},
    {"Fashion.Id", UI "ui_skin/skin_{}_1.png"},
    {"Fashion.Id", UI "ui_skin/skin_{}_2.png"},
    {"Fashion.Path", CHARACTER("female01", "Hair"), FashionPart::Hair},
    {"Fashion.Path", CHARACTER("male01", "Hair"), FashionPart::Hair},
    {"Fashion.Path", CHARACTER("female01", "Upper"), FashionPart::Cloth},
    {"Fashion.Path", CHARACTER("male01", "Upper"), FashionPart::Cloth},
    {"Fashion.Path", CHARACTER("female01", "Bottom"), FashionPart::Pants},
    {"Fashion.Path", CHARACTER("male01", "Bottom"), FashionPart::Pants},
    {"ItemConf.Id", UI "item_tex/item{}.png", SysItemType::Props},
    {"ItemConf.Id", UI "item_tex/item{}.png", SysItemType::Box},
    {"ItemConf.Id", UI "item_tex/item{}.png", SysItemType::Coach},
    {"ItemConf.Id", UI "item_tex/item{}.png", SysItemType::Likability},
    {"ItemConf.Id", UI "item_tex/item{}.png", SysItemType::CoachCollect},
    {"OpenFunction.ExhibitIcon", UI "ui_Unlock/{}.png"},
    {"OpenLevels.MapId", "Scenes/BattleScenes/{}.scene"},
    {"PlotContent.Portrait", UI "robot_icon/{}.png"},
    {"Quality.Id", UI "ui_common_tex/Comm_img_quality_{}.png"},
    {"RankScore.BackgroundMap", "Scenes/BattleScenes/{}.scene"},
    {"RankScore.RankIcon", UI "icon_rank/{}.png"},
    {"RobotNumericConf.AvatarId", UI "robot_icon/icon-{}.png"},
    {"RobotNumericConf.CharacterModelResources", "AssetRaw/Art/Character/Npc/Prefabs/{}.prefab"},
    {"Skill.Icon", UI "UI_Skill/{}.png"},
    {"SpecializedTrainingConf.ImageResources", "{}.png"},
    {"Timeline.Path", "{}"},
    {"TitleConf.Icon", UI "icon_title/{}.png"},
    {"TitleConf.SfxPath", "AssetRaw/Art/Effects/FX_prefabs/FX_playerTitleItem_chenghao/{}.prefab"},
    {"TowerConf.Map", "Scenes/BattleScenes/{}.scene"},
};

#undef CHARACTER
#undef UI

}  // namespace

std::vector<Reference> FindTableReferences(std::string_view key, std::string_view text) {
    std::vector<Reference> references;
    if (!key.starts_with(Tables)) return references;
    const auto tables = Configs::AllTables();
    // The rest of the key must equal the table's file name exactly, including case and any
    // subfolder. Other files in the folder have no references.
    const auto table = std::ranges::find(tables, key.substr(Tables.size()),
                                         [](const Configs::Table* t) { return t->info.file; });
    if (table == tables.end()) return references;

    const Configs::TableInfo& info = (*table)->info;
    // Uses the column's position in the description as its position in the row, so both must have
    // the same order. A property that is not found gets the position after the last column. Like a
    // cell missing from a short row, it yields an empty text, which the loop below skips.
    const auto cell = [&](const std::vector<std::string_view>& cells, std::string_view property) {
        const auto column = std::ranges::find(info.columns, property, &Configs::Column::property);
        const auto index = static_cast<std::size_t>(column - info.columns.begin());
        return index < cells.size() ? cells[index] : "";
    };
    std::vector<std::string_view> cells;
    Configs::CsvReader reader(text);
    // The first call of Next reads the first row and drops it, and the loop begins with the
    // second.
    for (reader.Next(cells); reader.Next(cells);) {
        for (const ReferenceColumn& definition : ReferenceColumns) {
            const std::size_t dot = definition.column.find('.');
            // Compares the whole name before the dot, so entries of CoachTrain do not apply to the
            // table Coach.
            if (definition.column.substr(0, dot) != info.name) continue;
            const std::string_view value = cell(cells, definition.column.substr(dot + 1));
            const Kind& kind = definition.kind;
            // The kind is compared as text, so the cell must hold the plain decimal number: "1"
            // matches the value 1, but "01" does not.
            if (value.empty() || value == "0" ||
                (!kind.column.empty() && cell(cells, kind.column) != std::to_string(kind.value)))
                continue;
            // The line belongs to the row just read, so it must be taken before the next call of
            // Next.
            references.push_back(
                {boost::replace_all_copy(std::string(definition.path), "{}", value),
                 reader.Line()});
        }
    }
    return references;
}

}  // namespace pack
