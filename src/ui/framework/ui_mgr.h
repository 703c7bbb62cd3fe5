// The view manager: loads the views of panels, keeps the open ones in order and says who has the
// focus.
#pragma once

#include "engine/draw/camera.h"
#include "engine/ui/image.h"
#include "ui/framework/fix_stack.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/framework/ui_view_sorter.h"

namespace engine {
class ViewTemplate;
}

// Stands in the first scene, which says where views belong.
class UIMgr : public engine::Component {
  public:
    engine::Ref<engine::Camera> m_Cam;  // of canvases that are no overlays
    engine::Ref<engine::SceneObject> m_Root;
    std::vector<engine::Ref<UIView>> m_PreLoadViews;  // that stand in the first scene already
    engine::Ref<engine::SceneObject> m_imgBg, m_imgBgWhite;

    // All panels there are, by the names of their declarations.
    static std::vector<const PanelInfo*> Registered();

    static UIMgr* Instance();
    static void SetBackground(bool shown);  // behind the panels, while the game starts and loads

    static const std::vector<engine::Ref<UIView>>& Opens();  // the last one opened last
    static bool IsLoaded(int uid);
    static bool IsTopView(int uid);  // the one with the focus, not the foremost
    static const FixStack<int>& History();

    // For the panels themselves.
    using Initialize = std::function<void(UIView*)>;  // null when there is no view
    static void InstantiateAsync(IUIViewBehaviour& panel, Initialize initialize);
    static void Preload(IUIViewBehaviour& panel, std::function<void()> callback);
    static void Hide(IUIViewBehaviour& panel);
    static void Destroy(IUIViewBehaviour& panel);
    static void Forget(IUIViewBehaviour& panel);
    // Every panel that was ever used goes, with its view. Backgrounds show again.
    static void CloseAll();

    // When the picture has come, if the image is still there and no other was asked for since.
    // Where there is no such picture, the other one stands in for it, or a box with its name.
    static void SetSprite(engine::Image& image, const std::string& path,
                          const std::string& standIn = "");

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIMgr, (engine::Component),
                         (m_Cam, m_Root, m_PreLoadViews, m_imgBg, m_imgBgWhite), (), ())

  private:
    friend class Panels;

    static IUIViewBehaviour& Use(const PanelType& type);
    static void LoadView(IUIViewBehaviour& panel, const Initialize& initialize);
    static void BuildView(const engine::ViewTemplate& source, const std::string& path,
                          IUIViewBehaviour& panel, const Initialize& initialize);
    static void Show(IUIViewBehaviour& panel, UIView& view, const Initialize& initialize);
};
