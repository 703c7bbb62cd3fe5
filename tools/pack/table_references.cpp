#include "pack/table_references.h"

#include <algorithm>
#include <boost/algorithm/string/replace.hpp>

#include "config/csv.h"
#include "config/table.h"

namespace pack {
namespace {

constexpr std::string_view Tables = "assetraw/datatable/";

// A column that refers to assets. Its value replaces {} in the path. Empty values and 0 are
// ignored.
struct ReferenceColumn {
    std::string_view column;
    std::string_view path;
    // If set, only rows are used whose column `conditionColumn` has this value.
    std::string_view conditionColumn = "", value = "";
};

#define UI "AssetRaw/Texture/ui_textures/"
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
    {"Equip1.Id", UI "item_tex/equip_icon_{}.png", "Part", "1"},
    {"Equip1.Id", UI "item_tex/equip_icon_{}_1.png", "Part", "3"},
    {"Equip1.Id", UI "item_tex/equip_icon_{}_2.png", "Part", "3"},
    {"Equip1.Id", UI "item_tex/equip_icon_{}.png", "Part", "11"},
    {"Equip1.Id", UI "item_tex/equip_icon_{}.png", "Part", "12"},
    {"Equip1.Path", "AssetRaw/Prop/Racket/{}/Prefab/{}.prefab", "Part", "1"},
    {"Equip1.Path", CHARACTER("female01", "Shoes"), "Part", "3"},
    {"Equip1.Path", CHARACTER("male01", "Shoes"), "Part", "3"},
    {"Equip1.Path", "AssetRaw/Prop/Bottle/{}/Prefab/{}.prefab", "Part", "11"},
    {"Fashion.Id", UI "ui_skin/skin_{}_1.png"},
    {"Fashion.Id", UI "ui_skin/skin_{}_2.png"},
    {"Fashion.Path", CHARACTER("female01", "Hair"), "Part", "1"},
    {"Fashion.Path", CHARACTER("male01", "Hair"), "Part", "1"},
    {"Fashion.Path", CHARACTER("female01", "Upper"), "Part", "2"},
    {"Fashion.Path", CHARACTER("male01", "Upper"), "Part", "2"},
    {"Fashion.Path", CHARACTER("female01", "Bottom"), "Part", "3"},
    {"Fashion.Path", CHARACTER("male01", "Bottom"), "Part", "3"},
    {"ItemConf.Id", UI "item_tex/item{}.png", "ItemType", "1"},
    {"ItemConf.Id", UI "item_tex/item{}.png", "ItemType", "3"},
    {"ItemConf.Id", UI "item_tex/item{}.png", "ItemType", "9"},
    {"ItemConf.Id", UI "item_tex/item{}.png", "ItemType", "10"},
    {"ItemConf.Id", UI "item_tex/item{}.png", "ItemType", "11"},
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
    const auto table = std::ranges::find(tables, key.substr(Tables.size()),
                                         [](const Configs::Table* t) { return t->info.file; });
    if (table == tables.end()) return references;

    const Configs::TableInfo& info = (*table)->info;
    const auto cell = [&](const std::vector<std::string_view>& cells, std::string_view property) {
        const auto column = std::ranges::find(info.columns, property, &Configs::Column::property);
        const auto index = static_cast<std::size_t>(column - info.columns.begin());
        return index < cells.size() ? cells[index] : "";
    };
    std::vector<std::string_view> cells;
    Configs::CsvReader reader(text);
    for (reader.Next(cells); reader.Next(cells);) {
        for (const ReferenceColumn& definition : ReferenceColumns) {
            const std::size_t dot = definition.column.find('.');
            if (definition.column.substr(0, dot) != info.name) continue;
            const std::string_view value = cell(cells, definition.column.substr(dot + 1));
            if (value.empty() || value == "0" ||
                (!definition.conditionColumn.empty() &&
                 cell(cells, definition.conditionColumn) != definition.value))
                continue;
            references.push_back(
                {boost::replace_all_copy(std::string(definition.path), "{}", value),
                 reader.Line()});
        }
    }
    return references;
}

}  // namespace pack
