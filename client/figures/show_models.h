#pragma once  // To show a model, an effect, a wing, the player or somebody else on a stage: ShowModel, ShowEffect, ShowWing, ShowFigure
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
void ShowEffect(const Ref<RenderRotation>& view, int effect, const std::string& panel);
// What a first purchase brings, so far from where the stage's camera sees all of it; nothing without a view.
void ShowGift(
    const Ref<RenderRotation>& view, const std::string& model, const std::string& panel, Vec3 place = Vec3(0));
// a piece, or some that grow: by themselves, where their effect says
void ShowWing(const Ref<RenderRotation>& view, int wings, const std::string& panel);
