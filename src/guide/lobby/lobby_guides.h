// Leads the player through the lobby: a finger points at a button of the panel on top, a coach says
// why, and the click is awaited. The server names the guides that are open
// (data/guide/guide_data.h); of the tables, GuideStepGroup lists their steps and GuideStep says
// where each begins. Which buttons a panel has for it: ui/framework/guide_view_binding.h.
#pragma once

#include "data/guide/guide_helper.h"
#include "guide/lobby/guide_logic.h"

class LobbyGuides : public GuideModule, public engine::Owner {
  public:
    static LobbyGuides& GetInstance();

    // Without any guide, as after each logout.
    void Init();
    void ClearData();
    // Looks from time to time, less and less often until a panel opens or closes.
    void OnFrame();

    // Forced guides come first; weak ones never run beside them.
    void UpdateGuide();
    void UpdateSoon() { sinceUpdate_ = interval_; }  // in the next frame

    bool IsInForceGuide() const { return force_.IsInGuide(); }
    bool IsInWeakGuide() const { return weak_.IsInGuide(); }
    bool IsInGuide() const { return IsInForceGuide() || IsInWeakGuide(); }

    // By the name of its template. Its buttons are the current ones from then on.
    bool IsTopView(std::string_view panel);
    // What a finger would reach there if no guide lay over it; null when there is nothing.
    static const engine::SceneObject* ObjectAt(engine::Vector2 screen);

    void GenGuideTree(int guideId) override;
    GuideViewBinding* CurrentBinding() override { return binding_.Get(); }
    void AddPublicViewProperties(UIViewProperties& nodes) override;
    // The node of that name on whatever is there on every page; null when there is none.
    engine::SceneObject* GetPointObjFromPublicView(std::string_view name) const;

  private:
    static constexpr float FirstInterval = 0.2f, LastInterval = 1;

    void OnViewChange(std::string view);

    GuideLogic force_, weak_;
    float sinceUpdate_ = 0, interval_ = FirstInterval;  // seconds
    engine::Ref<GuideViewBinding> binding_;
    std::vector<engine::Ref<UIViewProperties>> public_;
};
