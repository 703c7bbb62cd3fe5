// Shows equipment that is new or has a new level.
#include "config/tables/equip_1.h"
#include "config/tables/quality.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/ui_const.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "engine/tasks/clock.h"
#include "ui/framework/ui_mgr.h"
#include "ui/growth/equip/ui_equip_attribute.h"
#include "ui/panels/growth.h"
#include "ui/widgets/equip_picture.h"

namespace {

struct UIEquipObtainProperties : UIViewProperties {
    NODES(engine::Button, BtnClose);
    NODES(engine::Text, TxtTitle, TxtName, TxtCurLv, TxtNextLv, TextDesc);
    NODES(engine::Image, ImgRareBg, ImgEquip);
    NODES(engine::RawImage, rImgModel);
    NODES(engine::SceneObject, NodeLv, NodeOwned);
    NODES(UIEquipAttribute, UIEquipAttr);
};

// ShowGetEquip() and ShowEquipUpgrade() both fill the panel through Show(), which switches between
// the owned mark and the pair of levels.
class UIEquipObtainPanel : public UIViewBehaviour<UIEquipObtain, UIEquipObtainProperties> {
  public:
    void ShowGetEquip(int equipId) {
        App::Instance->audioManager->PlaySfx("sfx_general_get");
        const int level = Datas().equipsData->GetEquipLevel(equipId);
        Show(equipId, "恭喜获得", level, false);
    }
    // Passes the old level on, so that the effects are compared from there and not from the level
    // that is stored now. From 4 to 5, the labels read "4级" and "5级".
    void ShowEquipUpgrade(int equipId, int oldLv, int newLv) {
        Show(equipId, "升级成功", oldLv, true);
        Nodes().TxtNextLv->text = fmt::format("{}级", newLv);
    }
    void Close() override {
        // Seconds in which taps do not close the panel, because they were meant for the previous
        // panel.
        constexpr double MinSeconds = 1;
        const bool isOpen = State() == UIState::Open;
        // If the panel opened at 20.0, a call at 20.6 is ignored and one at 21.0 closes it. This
        // applies to all callers of Close(), not just to the button. Unscaled time keeps the wait
        // the same when the game is slowed or paused.
        if (isOpen && engine::Clock::UnscaledTime() - openedAt_ < MinSeconds) return;
        UIViewBehaviour::Close();
        // Comes after the early return, so an ignored tap leaves the picture in place.
        picture_.Release();
        if (isOpen) Dispatch(EventsDef::ON_CLOSE_EQUIP_EVOLVE);
    }

  private:
    void Bind() override {
        BindingClick(Nodes().BtnClose, [this] { Close(); });
    }
    // Starts the wait that Close() checks.
    void Internal_Initialize() override { openedAt_ = engine::Clock::UnscaledTime(); }

    void Show(int equipId, const char* title, int level, bool isUpgrade) {
        const Configs::Equip1* const equip = Equip1Manager::Get(equipId);
        // For an unknown id the contents stay as they were.
        if (!equip) return;
        const UIEquipObtainProperties& nodes = Nodes();
        nodes.TxtTitle->text = title;
        nodes.TxtName->text = equip->Name;
        nodes.TextDesc->text = LanguageClientManager::GetInstance().GetText(equip->Description);
        // Without a row for the quality, the background keeps its present sprite.
        if (const Configs::Quality* const quality = QualityManager::Get(equip->Quality))
            UIMgr::SetSprite(*nodes.ImgRareBg,
                             fmt::format("{}/ui_textures/UI_Instructor/{}.png",
                                         UIConst::TEXTURE_ROOT, quality->Resource));
        picture_.Show(*nodes.rImgModel, *nodes.ImgEquip, *equip);
        nodes.NodeLv->SetActive(isUpgrade);
        nodes.NodeOwned->SetActive(!isUpgrade);
        nodes.TxtCurLv->text = fmt::format("{}级", level);
        // For new equipment `isUpgrade` is false, so the list shows the effects of this level
        // without a comparison.
        nodes.UIEquipAttr->Init(equipId, level, isUpgrade);
    }

    double openedAt_ = 0;
    EquipPicture picture_;
};
PANEL(UIEquipObtainPanel, ShowGetEquip, ShowEquipUpgrade);

}  // namespace
