#pragma once
#include "core/opening.h"

struct SeeMap {
  std::optional<int> scene, place;
  OPENS("MapPanel", scene, place);
};

struct ShowNewLand {  // the map that a quest has unlocked
  int task = 0;
  OPENS("MapPanel", task);
};

struct ShowLandTitle {
  std::optional<int> scene;
  OPENS("ChaptersPromptPanel", scene);
};

struct SeeTarget {
  Ref<Object> entity;  // a BaseEntity
  OPENS("TargetInfoPanel", entity);
};

struct ShowSceneTitle {  // the title of a cutscene
  std::string title, below;
  OPENS("CutscenePanel", title, below);
};
