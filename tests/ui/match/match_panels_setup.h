// Prepares the game for tests of the panels that appear during a match. No server is needed.
#pragma once

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "data/player_datas.h"
#include "engine/draw/screen.h"
#include "engine/tasks/log.h"
#include "engine/ui/event_system.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/match_panels.h"

inline void SetUpMatchPanels() {
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    engine::Screen::SetSize(540, 960);
    App::Instance->audioManager = std::make_shared<AudioManager>();
    App::Instance->audioManager->Init();
    engine::SceneObject& ui = engine::SceneObject::Create("UI");
    ui.AddComponent<UIMgr>().m_Root = &ui;
    ui.AddComponent<engine::EventSystem>();
    PlayerDatas::GetInstance().Init();
    match_panels::RegisterAll();
}
