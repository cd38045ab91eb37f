#pragma once  // To show a model, an effect such as wings, or a figure in a panel: ShowModel, ShowEffect, ShowFigure
#include "figures/render_rotation.h"
#include "tables/new_functions.h"

// Shows a model, an effect, the player or another figure on a stage of a panel. `kind` is a ShowKind. `Whole` pictures
// show the whole figure, `Half` ones only down to the waist. The positions are in the table of bosses.
enum class Seen { Whole, Half };
void ShowModel(const Ref<RenderRotation>& view, int kind, const std::string& argument, const std::string& panel,
    Seen seen, const std::string& animation = {});
// Shows the figure of a config ID. Companions ignore `turn`.
void ShowNpc(const Ref<RenderRotation>& view, int id, const std::string& panel, Vec3 turn = Vec3(1, 0, 0));
void ShowFigure(const Ref<RenderRotation>& view, const Ref<NetObject>& figure, const std::string& panel);
// Shows a model of the table of effects, such as wings. The row has its position and rotation.
void ShowEffect(const Ref<RenderRotation>& view, int effect, const std::string& panel);
// Shows the reward of a first purchase. `place` is relative to where the camera sees all of it. Does nothing without a
// view.
void ShowGift(
    const Ref<RenderRotation>& view, const std::string& model, const std::string& panel, Vec3 place = Vec3(0));
