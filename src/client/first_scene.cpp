#include "client/first_scene.h"

#include "assets/assets_manager.h"
#include "core/app.h"
#include "core/utils/input_utils.h"
#include "engine/draw/window.h"
#include "engine/scene/template.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match_view/play/prepare_match.h"
#include "ui/framework/ui_mgr.h"

using engine::SceneObject;

namespace {

SceneObject& BuildCanvas(const char* name, int order) {
    SceneObject& canvas = SceneObject::Create(name);
    canvas.AddComponent<engine::Canvas>().sortingOrder = order;
    return canvas;
}

template <class T>
T& AddFullSize(const char* name, SceneObject& parent) {
    T& component = SceneObject::Create(name, &parent).AddComponent<T>();
    engine::Rectangle& rectangle = *engine::Rectangle::Of(component.Object());
    rectangle.anchorMin = {0, 0};
    rectangle.anchorMax = {1, 1};
    rectangle.sizeDelta = {};
    return component;
}

// Loads a template, adds it to the parent and calls `done`, if given, even if loading failed. While
// it is loading, the player only sees the parent's background colour.
void LoadTemplate(SceneObject& parent, const char* path, const std::function<void()>& done = {}) {
    AssetsManager::Load(
        &parent, path,
        [&parent, done](const engine::AssetRef<engine::ViewTemplate>& viewTemplate) {
            viewTemplate->Instantiate(&parent);
            if (done) done();
        },
        [done](const std::string&) {
            if (done) done();
        });
}

// Creates the background that is visible behind the panels during loading.
SceneObject& BuildBackground() {
    SceneObject& background = BuildCanvas("Background", -100);
    AddFullSize<engine::Image>("Ground", background).color = {0.18f, 0.56f, 0.51f};
    return background;
}

// Creates the splash screen, which is shown while the first files are loaded.
SceneObject& BuildSplash(SceneObject& canvas, SceneObject& background) {
    auto& ground = AddFullSize<engine::Image>("Splash", canvas);
    ground.color = {0.07f, 0.19f, 0.23f};
    // The background is loaded afterwards. The splash screen hides it, and decoding its large image
    // first would delay the splash screen.
    LoadTemplate(AddFullSize<engine::CanvasGroup>("Notice", ground.Object()).Object(),
                 "AssetRaw/Prefabs/ui/preload/splash.prefab", [&background] {
                     LoadTemplate(background, "AssetRaw/Prefabs/ui/pieces/TitleCourt.prefab");
                 });
    ground.Object().SetActive(false);
    return ground.Object();
}

void LoadWindowIcon(const App& app) {
    AssetsManager::Load(&app, "AssetRaw/Texture/ui_textures/ui_login/shuttle.png",
                        [](const engine::AssetRef<engine::Sprite>& shuttle) {
                            engine::SetWindowIcon(*shuttle->texture);
                        });
}

// Creates the text at the bottom of the screen with the player's ID and the game's version, so that
// screenshots of an error show them.
SceneObject& BuildIdAndVersion() {
    auto& identity = AddFullSize<engine::Text>("Identity", BuildCanvas("IdentityCanvas", -90));
    identity.fontSize = 20;
    identity.color = {1, 1, 1, 0.45f};
    identity.alignment = engine::TextAlignment::LowerCenter;
    identity.raycastTarget = false;
    return identity.Object();
}

void BuildUI() {
    SceneObject& ui = SceneObject::Create("UI");
    InputUtils::SetEventSystem(&ui.AddComponent<engine::EventSystem>());
    auto& panels = ui.AddComponent<UIMgr>();
    panels.m_Cam = engine::Camera::Main();
    panels.m_Root = &SceneObject::Create("Panels", &ui);
    panels.m_imgBg = &BuildBackground();
}

}  // namespace

void client::BuildFirstScene() {
    SceneObject::Create("BootStrap").AddComponent<BootStrap>();
    BuildMatchStage();
    BuildUI();
    App& app = *App::Instance;
    app.canvas = &BuildCanvas("Entry", -50);
    app.Splash = &BuildSplash(*app.canvas, *UIMgr::Instance()->m_imgBg);
    app.useInfo = &BuildIdAndVersion();
    LoadWindowIcon(app);
}
