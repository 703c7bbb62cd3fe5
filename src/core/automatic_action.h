// Marks what the game does by itself, without a tap of the player. If the server refuses a request
// that the game has sent by itself, the player sees no message.
//
// The game acts by itself while it handles a message of the server: a notification, such as the one
// that begins a new day, or a response, after which a page is updated. BasicProto marks this time.
// Other code creates an object of this class where an animation or a timer sends a request:
//
//   sequence.OnComplete([this] {
//       const AutomaticAction action;
//       ClaimActivity();
//   });
//
// A task must not keep the object while it waits, because other code would then run during it.
//
// Everything else counts as caused by the player, also what follows a tap in a later frame. So if
// the player's action needs several requests, send them from a task that waits for each response,
// such as BattleLvData::StartLv(). The handler of a response should only update pages.
#pragma once

class AutomaticAction {
  public:
    // To continue an action in a later frame, pass what IsRunning() returned when it began.
    explicit AutomaticAction(bool isAutomatic = true);
    ~AutomaticAction();
    AutomaticAction(const AutomaticAction&) = delete;

    // Returns whether the game is acting by itself now.
    static bool IsRunning();

  private:
    const bool outer_;
};
