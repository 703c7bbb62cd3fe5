/*
 * Runs the method calls bound to a widget and logs a warning where no component of the target has
 * the method.
 */
#include "engine/ui/bound_call.h"

#include "engine/tasks/log.h"

namespace engine {

void CallBound(const std::vector<BoundCall>& calls, const CallArgument& newValue) {
    for (const BoundCall& call : std::vector(calls)) {  // copied, as a call may change the list
        // A call without a target is skipped without a warning.
        if (!call.target) continue;
        const bool hasOwn = call.argument.kind != CallArgument::Kind::None;
        if (!CallMethod(*call.target, call.method, hasOwn ? call.argument : newValue))
            Log::Warning("UI", "no component on {} has a method {}", call.target->Name(),
                         call.method);
    }
}

}  // namespace engine
