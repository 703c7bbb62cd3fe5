/*
 * Provides the default character, an empty ActorInfo; the header only forward-declares that type.
 */
#include "match/player_facts.h"

#include "match/actors/actor_info.h"

ActorInfo PlayerFacts::GenActorInfo() const {
    return {};
}
