// The view manager. Loads the views of panels, decides which of them are visible and in which
// order, and gives the focus to the panel that was opened last. Panels use it through
// ui_view_behaviour.h; other code opens panels through ui/panels/panel.h.
#pragma once

#include "engine/draw/camera.h"
#include "engine/ui/image.h"
#include "ui/framework/fix_stack.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/framework/ui_view_sorter.h"

namespace engine {
class ViewTemplate;
}

// This component belongs to the first scene. It sets the parent node and the camera of all views.
class UIMgr : public engine::Component {
  public:
    engine::Ref<engine::Camera> m_Cam;  // camera for canvases that are not overlays
    engine::Ref<engine::SceneObject> m_Root;
    std::vector<engine::Ref<UIView>> m_PreLoadViews;  // views that are part of the first scene
    engine::Ref<engine::SceneObject> m_imgBg, m_imgBgWhite;

    // Returns all panels, sorted by name.
    static std::vector<const PanelInfo*> Registered();

    static UIMgr* Instance();
    // Shows or hides the images that cover the screen during loading.
    static void SetBackground(bool shown);
    // Keeps the last frame on the screen until the next panel is visible with its images, for at
    // most 0.15 s. Otherwise, the player would see for some frames what is behind the panels, or an
    // incomplete panel. The view manager calls this when a panel opens or closes. Other pages have
    // to call it themselves. Does nothing during a match.
    static void KeepFrame();
    // The same, but keeps the frame while `isLoading` returns true.
    static void KeepFrameWhile(std::function<bool()> isLoading);

    // Returns the open views in the order in which they were opened.
    static const std::vector<engine::Ref<UIView>>& Opens();
    static bool IsLoaded(int uid);
    static bool IsOpen(int uid);
    // Returns whether this view was opened last. Other views may be in front of it.
    static bool IsTopView(int uid);
    // Returns the uid of the lobby's page that was opened last, or 0 if none is open. Windows may
    // be in front of it.
    static int CurrentPage();
    // The same, but also considers windows (lobby_page.h).
    static int CurrentPageOrWindow();
    static const FixStack<int>& History();

    // The functions from here to Remove() are for the base class of panels. `initialize` receives
    // the view, or null if the view can't be shown.
    using Initialize = std::function<void(UIView*)>;
    static void InstantiateAsync(IUIViewBehaviour& panel, Initialize initialize);
    // Creates the panel's view if there is none, but does not show it.
    static void PrepareView(IUIViewBehaviour& panel);
    static void Preload(IUIViewBehaviour& panel, std::function<void()> callback);
    static void Hide(IUIViewBehaviour& panel);
    static void Destroy(IUIViewBehaviour& panel);
    static void Remove(IUIViewBehaviour& panel);
    // Destroys all panels and their views, and covers the screen with the background images again.
    static void CloseAll();

    // Loads a sprite and shows it in the image. If the sprite can't be loaded, shows the sprite
    // `standIn`, or a box with the path if `standIn` is empty. Does nothing if the image gets
    // another sprite before this one is loaded.
    static void SetSprite(engine::Image& image, const std::string& path,
                          const std::string& standIn = "");

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIMgr, (engine::Component),
                         (m_Cam, m_Root, m_PreLoadViews, m_imgBg, m_imgBgWhite), (), ())

  private:
    friend class Panels;

    static IUIViewBehaviour& FindOrCreate(const PanelType& type);
    // Both call `created` with the panel's view, or with null if it can't be created.
    static void CreateView(IUIViewBehaviour& panel, const Initialize& created);
    static void LoadView(IUIViewBehaviour& panel, const Initialize& created);
    static UIView* BuildView(const engine::ViewTemplate& source, const std::string& path,
                             IUIViewBehaviour& panel);
    static void Show(IUIViewBehaviour& panel, UIView& view, const Initialize& initialize);
};
