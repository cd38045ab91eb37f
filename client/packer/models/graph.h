#pragma once
#include "packer/maker.h"
#include "platform/anim/controller.h"

// What figures can do, as people write it (content/figures/graphs):
//
//   flags run mount                   # set and unset by the game; triggers are used up by a way
//   triggers freestand
//   numbers skill_speed=1
//
//   layer base                        # "layer hits adds": on top of what the layers below show
//   Stand                             # a state, with the clip of that name
//     to run when run !mount in 0.2   # where it leads, once all of these hold; mixing for 0.2 s
//     to Breathe when freestand
//   Breathe clip=gong_up speed=skill_speed does=PlayMotionEffect
//     to Stand at end
//   Idle clip=none
//   skills                            # all states Skill_0.Action_0 to Skill_7.Action_4, with the
//     to Idle at end                  # clips "dummy_skill0_action0" ... that each figure exchanges
//   from Stand run                    # ways for several states, before their own; "any" is all of the layer
//     to Dead when dead
//
// The first state of a layer is where it starts. States may be named before they come.
ControllerData ReadGraph(const std::string& file, std::string_view text);
