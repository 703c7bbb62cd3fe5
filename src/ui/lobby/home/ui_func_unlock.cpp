// Shows that the account has reached a new level, and the features that this unlocks.
#include "config/tables/open_function.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/exercise_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"

namespace {

using Configs::OpenFunction;

class UnlockedFunction : public engine::BoundComponent {
  public:
    void Show(const OpenFunction& function) {
        UIMgr::SetSprite(*Img, Datas().userData->GetOpenIcon(function.FunctionId));
        UnlockName->text = LanguageClientManager::GetInstance().GetText(function.FunctionName);
    }

  private:
    NODES(engine::Image, Img);
    NODES(engine::Text, UnlockName);
};
COMPONENT(UnlockedFunction);

struct UIFuncUnlockProperties : UIViewProperties {
    NODES(engine::Button, bgClose);
    NODES(engine::Rectangle, band);
    NODES(engine::SceneObject, NodeLevel, exerciseTip, UnlockTip, functions, function);
    NODES(engine::Text, caption, level);
};

class UIFuncUnlockPanel : public UIViewBehaviour<UIFuncUnlock, UIFuncUnlockProperties> {
  public:
    void FirstSetLv(int level) {
        if (lastCheckLevel_ >= 1) return;
        lastCheckLevel_ = level;
        engine::Log::Info("Unlock", "本次是初始化");
    }

    // Adds the features that this account level unlocks to the list of new features. Features that
    // also require a won story level are only added if this level is won and the field Performance
    // is set in the table OpenFunction. Returns whether the account level is new.
    bool CheckWillShowLvUp(int level) { return Collect(level, true); }
    void UpdateCurLv(int level) {
        if (lastCheckLevel_ < 1) return FirstSetLv(level);
        if (Collect(level, false)) OpenUI(true);
    }
    bool CheckWillShowBattleLvUp(int level) {
        const auto rows = OpenFunctionManager::ManyByUnlockLevels(level);
        if (rows.size() == 0) return false;
        for (const OpenFunction* row : rows)
            if (row->UnlockGrade <= Datas().userData->accountLevel) openFunctions_.push_back(row);
        return !openFunctions_.empty();
    }

    void OpenUI(bool showLv) {
        isShowLv_ = isShowLv_ || showLv;
        Open();
    }

    bool ShowNewFeatures() {
        BattleLvData& levels = *Datas().battleLvData;
        const bool isLevelUp = CheckWillShowLvUp(Datas().userData->accountLevel);
        const bool isWon = levels.TakeVictory() && CheckWillShowBattleLvUp(levels.PreCurLv());
        if (isLevelUp || isWon) OpenUI(isLevelUp);
        return isLevelUp || isWon;
    }

  private:
    bool Collect(int level, bool onlyPerformances) {
        if (lastCheckLevel_ >= level) return false;
        engine::Log::Info("Unlock", "当前等级{} 上次检测等级{} ", level, lastCheckLevel_);
        const int passed = Datas().battleLvData->PreCurLv();
        while (lastCheckLevel_ < level)
            for (const OpenFunction* row :
                 OpenFunctionManager::ManyByUnlockGrade(++lastCheckLevel_))
                if (row->UnlockLevels < 1 ||
                    (passed >= row->UnlockLevels && (!onlyPerformances || row->Performance != 0)))
                    openFunctions_.push_back(row);
        return true;
    }

    // The exercise level can't pass the account level, so a new account level often allows the next
    // exercise. Players who have never exercised learn it from a guide.
    static bool CanContinueExercise() {
        const ExerciseData& exercise = *Datas().exericeData;
        return exercise.data && exercise.data->lv > 1 && exercise.GetRedPoint();
    }

    void Bind() override {
        BindingClick(Nodes().bgClose, Sfx::General, [this] { Dismiss(); });
    }
    void Internal_Initialize() override {
        // All new features were already shown.
        if (!isShowLv_ && openFunctions_.empty()) return Close();
        App::Instance->audioManager->PlaySfx("sfx_level_up");
        constexpr std::size_t MaxShown = 4;
        std::vector<const OpenFunction*> shown;
        for (const OpenFunction* row : openFunctions_)
            if (shown.size() < MaxShown &&
                std::ranges::find(shown, row->FunctionId, &OpenFunction::FunctionId) == shown.end())
                shown.push_back(row);
        Nodes().caption->text = isShowLv_ ? "升级了" : "新功能";
        Nodes().NodeLevel->SetActive(isShowLv_);
        const bool canExercise = isShowLv_ && CanContinueExercise();
        Nodes().exerciseTip->SetActive(canExercise);
        Nodes().UnlockTip->SetActive(!shown.empty());
        std::erase_if(shown, [](const OpenFunction* row) { return row->ExhibitIcon.empty(); });
        Nodes().functions->SetActive(!shown.empty());
        constexpr float TipHeight = 58;  // with the space above it
        Nodes().band->SetHeight((shown.empty() ? 310 : 540) + (canExercise ? TipHeight : 0));
        functions_.Show(*Nodes().function, *Nodes().functions, shown.size(),
                        [&](UnlockedFunction& node, int i) { node.Show(*shown[i]); });
        Nodes().level->text = std::to_string(lastCheckLevel_);
        pulse_.Kill();
        Nodes().level->Transform().SetLocalScale({1, 1, 1});
        pulse_ =
            engine::Sequence(Nodes().level.Get())
                .Append(TweenScale(Nodes().level.Get(), 2, 0.4f).Eased(engine::Ease::InQuart))
                .Append(TweenScale(Nodes().level.Get(), 1, 0.2f).Eased(engine::Ease::OutQuart));
        // Clears the list now and not in Close(), because more features may be unlocked while the
        // panel is still open.
        openFunctions_.clear();
        isShowLv_ = false;
    }

    void Dismiss() {
        Close();
        EventDispatcher& events = Events();
        events.Dispatch(EventsDef::ON_CLOSE_UNLOCK_FUNCTION_UI);
        events.Dispatch(EventsDef::MAIN_OPEN_LOOP);
    }

    std::vector<const OpenFunction*> openFunctions_;  // features that the panel has not shown yet
    int lastCheckLevel_ = -1;
    bool isShowLv_ = false;
    Copies<UnlockedFunction> functions_;
    engine::Tween pulse_;
};
PANEL(UIFuncUnlockPanel, FirstSetLv, CheckWillShowLvUp, CheckWillShowBattleLvUp, UpdateCurLv,
      OpenUI, ShowNewFeatures);

// An empty panel that blocks all input while it is open. The game does not open it yet.
class UILockTipsPanel : public UIViewBehaviour<UILockTips> {};
PANEL(UILockTipsPanel);

}  // namespace
