// Handles the events ON_JUMP_…, with which panels lead the player to another page, for example to
// the daily tasks if the player needs diamonds. JumpModule::JumpTo() sends them. The home page
// handles ON_JUMP_MAINLEVEL and ON_JUMP_MASTERS itself, because it has the buttons for them.
#pragma once

#include "engine/tasks/task.h"

class EventDispatcher;
namespace Configs {
enum class EquipPart : int;
}

class LobbyJumps : public engine::Owner {
  public:
    // Registers for the events. Must be called again after each logout, which replaces the
    // dispatcher.
    void Listen(EventDispatcher& events);

  private:
    void OpenHome();
    void OpenRecruitment();
    void OpenCoaches();
    void OpenFashion();
    void OpenTasks();
    void OpenTraining();
    void OpenTower();

    // Open the equipment page on one of its tabs.
    void OpenRackets();
    void OpenShoes();
    void OpenBottles();
    void OpenPowders();
    void OpenConsumables(Configs::EquipPart part);

    // Finish a jump when the home page or the equipment page is open.
    void OnHomeOpened();
    void OnEquipOpened();
    engine::Task<> ShowConsumable();

    Configs::EquipPart consumable_{};  // the kind of consumables to which the last jump led
};
