// Introduces a chapter that was just unlocked, on the whole screen.
#include "config/tables/chapter_conf.h"
#include "core/texts/language_client_manager.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "engine/anim/animation_player.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/levels/chapters.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

namespace {

// The panel closes either when the opening animation has run its length or when the player
// confirms the skip dialog. Both ways end in Close().
struct UIUnLockChapterShowProperties : UIViewProperties {
    NODES(engine::AnimationPlayer, openAnimation);
    NODES(engine::Image, sceneImage1, imageBg);
    NODES(engine::Text, sceneText1, sceneText2);
    NODES(engine::Button, skipBtn);
};

class UIUnLockChapterShowPanel
    : public UIViewBehaviour<UIUnLockChapterShow, UIUnLockChapterShowProperties> {
    // The dialog is a panel of its own, so closing only this one would leave its question on the
    // screen.
    void Close() override {
        UIViewBehaviour::Close();
        UISelectConfirm::Close();  // the dialog that asks whether to skip this panel
    }

    void Bind() override {
        BindingClick(Nodes().skipBtn, [this] {
            // Otherwise, the animation would fade out the chapter behind the dialog.
            Nodes().openAnimation->Stop();
            // Captures nothing, so the callback below can hold a copy of it after the click
            // handler has returned.
            const auto text = [](const char* key) {
                return LanguageClientManager::GetInstance().GetText(key);
            };
            UISelectConfirm::Open([this, text] {
                UISelectConfirm::ShowConfirmView(text("skip_tips"), text("skip_confirmation"), "",
                                                 [this] { Close(); });
            });
        });
    }
    void Internal_Initialize() override {
        const Configs::ChapterConf* const chapter = CurrentChapter();
        // Without a chapter there is nothing to show, so the panel closes before any node is
        // filled or the animation starts.
        if (!chapter) {
            engine::Log::Error("Level", "chapterBean == null   BestLv = {}",
                               Datas().battleLvData->BestLv());
            return Close();
        }
        Nodes().sceneText1->text = Nodes().sceneText2->text =
            LanguageClientManager::GetInstance().GetText(chapter->ChapterName);
        UIMgr::SetSprite(*Nodes().imageBg, chapter->BackgroundImage);
        UIMgr::SetSprite(*Nodes().sceneImage1, chapter->ChapterAbbreviation);
        // Tied to the panel's life, so that a confirmed skip also ends the wait in Play().
        engine::Detach(Play(), "UIUnLockChapterShow", WhileOpen());
    }
    engine::Task<> Play() {
        Nodes().openAnimation->Play();
        // The length is in seconds and the delay in milliseconds: 2.5 becomes 2500, and fractions
        // of a millisecond are cut off.
        const int length = static_cast<int>(Nodes().openAnimation->Length() * 1000);
        // The length was read beforehand, so stopping the animation for the dialog does not
        // shorten this delay. If the player dismisses the dialog without confirming, the panel
        // still closes, either at once or when the delay has run out.
        co_await engine::Delay(length, engine::TimeKind::Scaled, WhileOpen());
        // The dialog must not disappear while the player is still reading it.
        co_await engine::WaitUntil([] { return !UISelectConfirm::IsOpen(); }, WhileOpen());
        Close();
    }
};
PANEL(UIUnLockChapterShowPanel);

}  // namespace
