// Events of guides and stories, in the lobby and in a match.
#pragma once

#include "core/events/event.h"

class Fix64_3;
namespace engine {
struct Vector2;
}  // namespace engine

// A guide ended. It is sent without an argument if the sender does not know the guide's id.
EVENT(37, ON_GUIDE_FINISH, void(), void(int guideId));
EVENT(38, ON_CLICK_GUIDE_MASK);  // the player pressed the screen while a guide darkens it
// The guide of a match reached this step.
EVENT(42, ON_GUIDE_STEP_START, void(int guideId, int step));
EVENT(43, ON_GUIDE_GAME_START);  // a match with a guide began
// A step of a match guide made progress. The argument is the step's ID, or 0 if it has none.
EVENT(44, ON_GUIDE_PROGRESS_UPDATE, void(int stepId));
// The player lost a point in a lesson. The arguments state where the shuttle fell, and whether the
// player was the last to hit it.
EVENT(45, ON_GUIDE_FAIL_FALL, void(Fix64_3 fallPoint, bool isOwnShot));
EVENT(46, ON_GUIDE_TRIGGER_NEXT, void(int guideId));  // request: start this guide of the home page
EVENT(161, ON_ALL_STORY_RECORD_REFRESH);              // the list of available stories changed
EVENT(163, ON_STORY_FINISH, void(int storyId));       // this story ended
EVENT(164, ON_STORY_UI_OPEN);                         // a story panel opened
// In the lesson of level 6, the player pressed the marked place on the court.
EVENT(194, ON_CLICK_GUIDE_6, void(engine::Vector2 place));

// Deleted events, which nothing sends or receives. Their numbers must not be reused.
EVENT(79, ON_OPEN_WEAK_GUIDE_UI);
EVENT(80, ON_CLOSE_WEAK_GUIDE_UI);
