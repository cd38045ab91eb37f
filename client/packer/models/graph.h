#pragma once
#include "packer/maker.h"
#include "platform/anim/controller.h"

// Reads what a character can do, from a text in content/figures/graphs:
//
//   flags run mount                   # set and unset by the game; a transition uses up a trigger
//   triggers freestand
//   numbers skill_speed=1
//
//   layer base                        # "layer hits adds": added to the layers below
//   Stand                             # a state, with the clip of that name
//     to run when run !mount in 0.2   # the next state, once all of these are true; blends for 0.2 s
//     to Breathe when freestand
//   Breathe clip=gong_up speed=skill_speed does=PlayMotionEffect
//     to Stand at end
//   Idle clip=none
//   skills                            # all states Skill_0.Action_0 to Skill_7.Action_4, whose
//     to Idle at end                  # placeholder clips the game replaces by a character's skills
//   from Stand run                    # for several states, before their own lines; "any": the whole layer
//     to Dead when dead
//
// A layer starts in its first state. A line may name states that follow later.
ControllerData ReadGraph(const std::string& file, std::string_view text);
