#pragma once  // To show a model, an effect such as wings, the player or somebody else on a stage: ShowModel, ShowEffect, ShowFigure
#include "figures/render_rotation.h"
#include "tables/new_functions.h"

// What stands on a stage of a panel: a model, an effect, the player or somebody else, by the kinds that tables name.
// Figures are seen whole in `Whole` pictures, and to the waist in small ones: the table of bosses has their places.
enum class Seen { Whole, Half };
void ShowModel(const Ref<RenderRotation>& view, int kind, const std::string& argument, const std::string& panel,
    Seen seen, const std::string& animation = {});
// Somebody of that id, turned like that unless he is a companion.
void ShowNpc(const Ref<RenderRotation>& view, int id, const std::string& panel, Vec3 turn = Vec3(1, 0, 0));
void ShowFigure(const Ref<RenderRotation>& view, const Ref<NetObject>& figure, const std::string& panel);
// A thing of the table of effects, such as wings: where and how it stands there, its row says.
void ShowEffect(const Ref<RenderRotation>& view, int effect, const std::string& panel);
// What a first purchase brings, so far from where the stage's camera sees all of it; nothing without a view.
void ShowGift(
    const Ref<RenderRotation>& view, const std::string& model, const std::string& panel, Vec3 place = Vec3(0));
