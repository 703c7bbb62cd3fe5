// Guides and stories, in the lobby and in a match.
#pragma once

#include "core/events/event.h"

struct Fix64_3;
namespace engine {
struct Vector2;
}  // namespace engine

// A guide ended: its id, where the sender knows it.
EVENT(37, ON_GUIDE_FINISH, void(), void(int guideId));
EVENT(38, ON_CLICK_GUIDE_MASK);  // the mask around a guide's target was pressed
EVENT(42, ON_GUIDE_STEP_START, void(int guideId, int step));  // an in-match guide came to a step
EVENT(43, ON_GUIDE_GAME_START);                               // an in-match guide begins
EVENT(44, ON_GUIDE_PROGRESS_UPDATE, void(int count));         // an in-match guide made progress
// The player lost the practice point.
EVENT(45, ON_GUIDE_FAIL_FALL, void(Fix64_3 fallPoint, bool isOwnShot));
EVENT(46, ON_GUIDE_TRIGGER_NEXT, void(int guideId));        // a guide may go on
EVENT(161, ON_ALL_STORY_RECORD_REFRESH);                    // the record of stories changed
EVENT(163, ON_STORY_FINISH, void(int storyId));             // a story ended
EVENT(164, ON_STORY_UI_OPEN);                               // a story panel opened
EVENT(194, ON_CLICK_GUIDE_6, void(engine::Vector2 place));  // step 6 of the lobby guide was pressed

// Neither sent nor heard; their numbers stay taken.
EVENT(79, ON_OPEN_WEAK_GUIDE_UI);
EVENT(80, ON_CLOSE_WEAK_GUIDE_UI);
