// Guides the player through the lobby: a hand icon points at a button of the top panel, a
// coach explains it, and the guide waits for the click. The server decides which guides are open
// (data/guide/guide_data.h). The table GuideStepGroup lists their steps, and GuideStep says where
// each one begins. Panels list the buttons for guides in a GuideViewBinding
// (ui/framework/guide_view_binding.h).
#pragma once

#include "data/guide/guide_helper.h"
#include "guide/lobby/guide_logic.h"

class LobbyGuides : public GuideModule, public engine::Owner {
  public:
    static LobbyGuides& GetInstance();

    // Starts without any guides. Also called after each logout.
    void Init();
    void ClearData();
    // Updates the guides at intervals, which get longer until a panel opens or closes.
    void OnFrame();

    // Updates the guides now. Weak guides do not run while a forced one is running.
    void UpdateGuide();
    void UpdateSoon() { sinceUpdate_ = interval_; }  // updates the guides in the next frame

    bool IsInForceGuide() const { return force_.IsInGuide(); }
    bool IsInWeakGuide() const { return weak_.IsInGuide(); }
    bool IsInGuide() const { return IsInForceGuide() || IsInWeakGuide(); }

    // Returns whether the panel with this template is on top. If so, CurrentBinding() returns its
    // buttons from now on.
    bool IsTopView(std::string_view panel);
    // Returns the node that a touch at this position would reach if the guide were not in front of
    // it. Returns null if there is none.
    static const engine::SceneObject* ObjectAt(engine::Vector2 screen);

    void GenGuideTree(int guideId) override;
    GuideViewBinding* CurrentBinding() override { return binding_.Get(); }
    void AddPublicViewProperties(UIViewProperties& nodes) override;
    // Returns the node with this name from the views that are visible on every page, or null.
    engine::SceneObject* GetPointObjFromPublicView(std::string_view name) const;

  private:
    static constexpr float FirstInterval = 0.2f, LastInterval = 1;

    void OnViewChange(std::string view);

    GuideLogic force_, weak_;
    float sinceUpdate_ = 0, interval_ = FirstInterval;  // seconds
    engine::Ref<GuideViewBinding> binding_;
    std::vector<engine::Ref<UIViewProperties>> publicViews_;
};
