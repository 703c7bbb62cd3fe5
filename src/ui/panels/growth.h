// The panels for equipment, coaches, outfits and training.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/panels/panel.h"

struct RewardItem;
namespace Configs {
// The fixed underlying type lets the calls below take this enum by value without its definition.
// It has to agree with the type in that definition.
enum class EquipPart : int;
struct Equip1;
}  // namespace Configs

// A panel passes its own type to Panel, then a number and the path of its prefab. No two panels in
// this header share a number or a path.
struct UICoach : Panel<UICoach, 1749009665, "Prefabs/ui/uicoach/uicoach"> {
    PANEL_CALL(SetVisible, void(bool visible));
    PANEL_CALL(PlayLvUpAnim, void());
};

// Empty braces mean that the panel adds no calls to what it inherits from Panel.
struct UICoachDetail : Panel<UICoachDetail, 1755762667, "Prefabs/ui/uicoach/uicoachdetail"> {};

struct UICoachAttribute
    : Panel<UICoachAttribute, 1755869329, "Prefabs/ui/uicoach/uicoachattribute"> {};

struct UICoachSkill : Panel<UICoachSkill, 1755677558, "Prefabs/ui/uicoach/uicoachskill"> {};

struct UICoachExercise : Panel<UICoachExercise, 1755685180, "Prefabs/ui/uicoach/uicoachexercise"> {
};

struct UICoachSelect : Panel<UICoachSelect, 1749009685, "Prefabs/ui/uicoach/uicoachselect"> {};

struct UICoachRecruit : Panel<UICoachRecruit, 1749009738, "Prefabs/ui/uicoach/uicoachrecruit"> {};

struct UICoachCardDraw : Panel<UICoachCardDraw, 1756277483, "Prefabs/ui/uicoach/uicoachcarddraw"> {
};

struct UICoachAnimation
    : Panel<UICoachAnimation, 1756271502, "Prefabs/ui/uicoach/uicoachanimation"> {};

struct UICoachGet : Panel<UICoachGet, 1749698427, "Prefabs/ui/uicoach/uicoachget"> {
    // Takes a whole list, so one call can present several rewards. The element type is only
    // declared above, so a caller has to include its definition to fill the list.
    PANEL_CALL(Show, void(const std::vector<RewardItem>& rewards));
};

struct UICoachLvUp : Panel<UICoachLvUp, 1754987118, "Prefabs/ui/uicoach/uicoachlvup"> {};

struct UICoachStarUp : Panel<UICoachStarUp, 1755487745, "Prefabs/ui/uicoach/uicoachstarup"> {};

struct UICoachStarUpSucceed
    : Panel<UICoachStarUpSucceed, 1755671193, "Prefabs/ui/uicoach/uicoachstarupsucceed"> {};

struct UISkin : Panel<UISkin, 1738722653, "Prefabs/ui/uiskin/uiskin"> {
    // Asks the player whether to save a changed outfit, then calls `next`. Call it before leaving
    // the panel.
    PANEL_CALL(DoCheckSave, void(Action next));
};

struct UISkinCustom : Panel<UISkinCustom, 1750046361, "Prefabs/ui/uiskin/uiskincustom"> {};

struct UIEquip : Panel<UIEquip, 1753087958, "Prefabs/ui/uiequip/uiequip"> {
    // Both calls take the same type, so the compiler does not notice when one is used in place of
    // the other.
    PANEL_CALL(SetTab, void(Configs::EquipPart part));
    PANEL_CALL(SetConsumableTab, void(Configs::EquipPart part));
};

struct UIEquipUpgradeInfo
    : Panel<UIEquipUpgradeInfo, 1753258669, "Prefabs/ui/uiequip/uiequipupgradeinfo"> {
    // A reference, so the caller needs an existing row of the equipment table and cannot pass
    // null.
    PANEL_CALL(RefreshView, void(const Configs::Equip1& equip));
};

struct UIEquipObtain : Panel<UIEquipObtain, 1749698437, "Prefabs/ui/uiequip/uiequipobtain"> {
    PANEL_CALL(ShowGetEquip, void(int equipId));
    // Three plain integers, whose order the compiler cannot check. ShowEquipUpgrade(12, 3, 4)
    // stands for equipment 12 going from level 3 to level 4.
    PANEL_CALL(ShowEquipUpgrade, void(int equipId, int oldLv, int newLv));
};

// This type and the next two are written in lower case, unlike the other panels here, and have to
// be spelled that way wherever they are used.
struct uiconsumables : Panel<uiconsumables, 1748224420, "Prefabs/ui/uiconsumable/uiconsumables"> {};

struct uiconsumablesprobdesc
    : Panel<uiconsumablesprobdesc, 1748311365, "Prefabs/ui/uiconsumable/uiconsumablesprobdesc"> {};

struct uiconsumablespurchase
    : Panel<uiconsumablespurchase, 1748233537, "Prefabs/ui/uiconsumable/uiconsumablespurchase"> {
    PANEL_CALL(Show, void(int consumableId));
};

// This prefab lies directly in Prefabs/ui, while the others in this header have a folder of their
// own below it.
struct UIExercise : Panel<UIExercise, 1736148158, "Prefabs/ui/ui_exercise"> {};

struct UIEquipEvolve : Panel<UIEquipEvolve, 1743131108, "Prefabs/ui/uiequip/uiequipevolve"> {
    // Show the star that a racket has just gained, or a racket that the player has just received.
    PANEL_CALL(ShowEvolveData, void(int racketId));
    // Both calls get nothing but the racket ID, so only the choice of the call tells a new star
    // from a new racket.
    PANEL_CALL(ShowGetData, void(int racketId));
};
