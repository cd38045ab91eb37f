/*
 * Builds the node tree of one cutscene from the lines of its text. Make prepares the root and the
 * texts, then Take hands each line to the method for its part, which adds nodes or components to
 * root_ or, for things that can act, to stage_. A "place" line sets ground_, which converts and
 * checks the points of the lines after it, so it has to come before them. Mistakes go to the Fail
 * of the line concerned, and the code behind such a call relies on it not returning.
 */
#include "packer/shows/cutscene_text.h"

#include "packer/places/level_making.h"
#include "platform/sequencer/tracks.h"

// Counts letters, not bytes: in UTF-8 the second and later bytes of a letter have the form
// 10xxxxxx and are passed over, so "é" counts as one.
static size_t LetterCount(std::string_view text) {
  return size_t(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}
static std::string Written(Vec3 point) { return Numbers({point.x, point.y, point.z}); }
static std::string Written(const std::vector<Vec3>& points) {
  std::string text;
  for (Vec3 point : points) text += (text.empty() ? "" : ";") + Written(point);
  return text;
}

// Serves one cutscene per object, because stage_ isn't emptied for a second call. The texts are
// fetched before the lines are taken, since CheckText searches them.
void CutsceneText::Make(const std::string& name) {
  name_ = name;
  root_ = MakeNode(name);
  root_.Components = {MakeComponent("Sequencer")};
  texts_ = AllTexts(bundle_);
  for (const SheetLine& line : ReadSheetText(file_, bundle_.Read(file_))) Take(line);
  // The stage goes in after the last line, because Add fills the member stage_ and a copy made
  // earlier would lack its nodes.
  root_.Children.insert(root_.Children.begin(), stage_);
  AddTemplate(bundle_, name, root_);
}

void CutsceneText::Take(const SheetLine& line) {
  if (line.part == "place" && line.words.size() == 1) ground_ = ShowGround(bundle_, line.words[0]);
  else if (line.part == "camera") TakeCamera(line);
  else if (line.part == "flight") TakeFlight(line);
  else if (line.part == "figure") TakeFigure(line);
  else if (line.part == "piece") TakePiece(line);
  else if (line.part == "light") TakeLight(line);
  else if (line.part == "spot") root_.Children.push_back(StandingAt(line));
  else if (line.part == "events") TakeEvents(line);
  else if (line.part == "debut") TakeDebut(line);
  else line.Fail(line.part + " is none of place, camera, flight, figure, piece, light, spot, events and debut");
}

// ---- values

CutsceneText::Time CutsceneText::TimeOf(const SheetLine& line) {
  // "2.5-6" gives at 2.5 and seconds 3.5. A single time such as "2.5" gives 0 seconds.
  const auto parts = Split(line.name, '-');
  if (line.name.empty() || parts.size() > 2 || line.name.find_first_not_of("0123456789.-") != std::string::npos)
    line.Fail("begin this with its time, such as \"2.5:\" or \"2.5-6:\"");
  const float at = float(ParseDouble(parts[0])), end = parts.size() > 1 ? float(ParseDouble(parts[1])) : at;
  if (end < at) line.Fail("it ends before it begins");
  return {at, end - at};
}

// Reads points such as "61,88;64,90,2" and converts each with ground_. A missing value is a
// failure, so callers must use Find first for a value that may be left out, as TakeDoings does for
// "from".
std::vector<Vec3> CutsceneText::Points(const SheetLine& line, std::string_view value) const {
  const std::string* text = line.Find(value);
  if (!text) line.Fail(std::string(value) + "= is missing");
  std::vector<Vec3> points;
  for (std::string_view point : Split(*text, ';')) {
    const auto numbers = Split(point, ',');
    if (numbers.size() < 2 || numbers.size() > 3)
      line.Fail("write a point as x,z or x,z,height, not as " + std::string(point));
    // Without a third number the height is 0, which puts the point right on the ground if the
    // cutscene has a place.
    points.push_back(ground_.Point({float(ParseDouble(numbers[0])), float(ParseDouble(numbers[1])),
        numbers.size() > 2 ? float(ParseDouble(numbers[2])) : 0}));
  }
  return points;
}

// Reports a value that the line's part doesn't know, so that a misspelt one isn't silently
// ignored.
static void AllowOnly(const SheetLine& line, std::initializer_list<std::string_view> names) {
  for (auto& [name, text] : line.values)
    if (std::ranges::find(names, name) == names.end()) line.Fail(line.part + " has no " + name + "=");
}

// ---- cameras

ComponentData CutsceneText::ReadShot(const SheetLine& line) {
  if (line.part != "shot") line.Fail("a camera has only shots, so " + line.part + " doesn't work here");
  AllowOnly(line, {"way", "looks", "lens", "soft"});
  const Time time = TimeOf(line);
  const std::vector<Vec3> way = Points(line, "way"), looks = Points(line, "looks");
  const std::string* lens = line.Find("lens");
  const std::string* soft = line.Find("soft");
  // The way is tested at 41 points, with 0.3 m of room around the camera. In a shot "2-6", step 10
  // stands for 2 + 4 * 10 / 40 = 3 s, which is the time that the message names. Without a place,
  // IsFree accepts every point.
  constexpr float steps = 40, room = 0.3f;
  for (float step = 0; step <= steps; ++step)
    if (const Vec3 eye = PointOnCurve(way, step / steps); !ground_.IsFree(eye, room))
      line.Fail(Format("the camera is in a wall or in the ground after {0} s",
          {std::round((time.at + time.seconds * step / steps) * 10) / 10}));
  // A lens of "45,30" is stored as "45;30", with the same separator that Written puts between
  // points. Any value of "soft" other than "yes" counts as no.
  return MakeComponent("shot",
      {"at", Numbers({time.at}), "seconds", Numbers({time.seconds}), "way", Written(way), "looks", Written(looks),
          "lens", lens ? ReplaceAll(*lens, ",", ";") : "45", "soft", soft && *soft == "yes" ? "true" : "false"});
}

static ComponentData MakeCamera() {  // draws only what belongs to the cutscene
  return MakeComponent("Camera",
      {"depth", "1", "fieldOfView", "45", "cullingMask",
          "all;-UI;-UIModel;-HideLayer;-FacadeLayer;-Player;-NPC;-TaskNPC;-Pet;-Mount;-Weapon;-Effect"});
}

// The reference to the new node stays valid only while nothing else is added to root_.Children.
// ReadShot returns its component and adds no nodes, so the loop keeps to that.
void CutsceneText::TakeCamera(const SheetLine& line) {
  NodeData& camera = root_.Children.emplace_back(MakeNode("Camera"));
  camera.Tag = "MainCamera";
  camera.Components = {MakeCamera()};
  for (const SheetLine& shot : line.below) camera.Components.push_back(ReadShot(shot));
}

// Adds a camera whose animator plays the shots in its state "Begin", for code that can only play animators.
void CutsceneText::TakeFlight(const SheetLine& line) {
  Ref<AnimationClip> clip = New<AnimationClip>();
  AnimationClip::Track& track = clip->tracks.emplace_back();
  // The length grows with each shot and is also the time at which the next must start, so the
  // first shot has to begin at 0.
  clip->length = 0;
  for (const SheetLine& shot : line.below) {
    const Time time = TimeOf(shot);
    if (std::abs(time.at - clip->length) > 0.001f)
      shot.Fail("in a flight, each shot must start when the one before it ends");
    const std::vector<Vec3> way = Points(shot, "way"), looks = Points(shot, "looks");
    ReadShot(shot);  // reports its mistakes
    // Takes 30 steps per second, and at least one so that the division below is never by zero.
    const int steps = std::max(1, int(std::round(time.seconds * 30)));
    // A later shot skips its step 0, because the last key of the shot before stands for the same
    // moment. Shots of 2 s and 1 s thus give 61 + 30 = 91 keys.
    for (int i = track.positions.empty() ? 0 : 1; i <= steps; ++i) {
      const float share = float(i) / float(steps);
      track.positions.push_back(PointOnCurve(way, share));
      // Looks from the position just added towards the point of "looks" at the same share of the
      // shot, so the position must be stored first.
      track.rotations.push_back(LookRotation(PointOnCurve(looks, share) - track.positions.back()));
    }
    clip->length += time.seconds;
  }
  if (clip->length <= 0) line.Fail("a flight needs shots");
  const std::string flight = FlightOf(name_);
  // The parts refer to each other in this order: the controller looks up the clip, and the
  // animator of the camera below looks up the controller.
  bundle_.Add(flight, "AnimationClip", clip->Save());
  bundle_.Add(flight, "AnimatorController",
      Packed(ControllerData{.layers = {{.name = "base", .states = {{.name = "Begin", .clip = flight}}}},
          .clips = {bundle_.Find("AnimationClip", flight)}}));
  NodeData& camera = root_.Children.emplace_back(MakeNode("Camera"));
  camera.Tag = "MainCamera";
  camera.Components = {
      MakeCamera(), MakeComponent("Animator", {"controller", bundle_.Find("AnimatorController", flight)})};
}

// Adds the flight that introduces a place on a player's first visit, with subtitles that appear letter by letter.
void CutsceneText::TakeDebut(const SheetLine& line) {
  AllowOnly(line, {"lens"});
  std::string subtitles;
  for (const SheetLine& subtitle : line.below) {
    if (subtitle.part != "subtitle" || subtitle.words.size() != 1)
      subtitle.Fail("write a subtitle as \"2: subtitle KEY\"");
    // "subTitleText" is no value of the line. It is passed because CheckText examines fields with
    // "Text" in their name, and the part "subtitle" makes it check the length as well.
    CheckText(subtitle, "subTitleText", subtitle.words[0]);
    // Builds a list such as "2,KEY_A;5,KEY_B". Just the start of each subtitle is kept, so an end
    // time has no effect.
    subtitles += (subtitles.empty() ? "" : ";") + Numbers({TimeOf(subtitle).at}) + "," + subtitle.words[0];
  }
  const std::string* lens = line.Find("lens");
  // This joins the Sequencer on the root instead of getting a node of its own. It refers to the
  // camera by the node name "Camera", which TakeCamera and TakeFlight use.
  root_.Components.push_back(MakeComponent("WorldDebutController",
      {"mainCameraAnimator", "Camera", "cameraFieldOfView", lens ? *lens : "45", "titledeltatime", "0.05",
          "subTitleIds", subtitles}));
}

// ---- characters and things

NodeData CutsceneText::StandingAt(const SheetLine& line) {
  // The name is needed because TakeDoings finds the node by its path, "Stage/" and the name. Of
  // the points in "at", the first counts. Turn adapts the angle to the place, and a missing size
  // means 1 in all directions.
  if (line.name.empty()) line.Fail("a name is missing, as in \"hua: figure villager_aunt at=61,88\"");
  const std::string *turn = line.Find("turn"), *size = line.Find("size");
  return MakeNode(line.name,
      {.position = Points(line, "at").at(0),
          .rotation = FromEuler({0, ground_.Turn(turn ? float(ParseDouble(*turn)) : 0), 0}),
          .scale = Vec3(size ? float(ParseDouble(*size)) : 1)});
}

// A node with a "show" among its actions starts inactive, whatever the time of that action. Other
// nodes are there from the beginning.
void CutsceneText::Add(NodeData node, const SheetLine& line) {
  node.Active = std::ranges::find(line.below, "show", &SheetLine::part) == line.below.end();
  stage_.Children.push_back(std::move(node));
}

// Goes from the model to its controller and from there to the clips. The clips are opened too,
// because TakeDoings checks names in them and PaceOf measures them.
CutsceneText::Moves CutsceneText::MovesOf(const SheetLine& line, const std::string& name) {
  const FigureList list = FigureList::Read(bundle_.Read(FigureList::file));
  auto figure = std::ranges::find(list.models, name, &FigureList::Figure::name);
  if (figure == list.models.end()) line.Fail("figures.json has no model " + name);
  auto controller = std::ranges::find(list.controllers, figure->controller, &FigureList::Controller::name);
  if (controller == list.controllers.end()) line.Fail(name + " cannot move");
  return {bundle_.Find("AnimatorController", "stage_" + controller->clips), OpenFigure(bundle_, controller->clips)};
}

// TakeDoings is called even for a figure without actions, since it also writes the cue that makes
// the figure stand from the start.
void CutsceneText::TakeFigure(const SheetLine& line) {
  AllowOnly(line, {"at", "turn", "size"});
  if (line.words.empty()) line.Fail("name a model of content/figures, such as villager_aunt");
  NodeData node = StandingAt(line);
  const Moves moves = MovesOf(line, line.words[0]);
  node.Components = {MakeComponent("StagedFigure",
                         {"pattern", bundle_.Find("NodeTemplate", line.words[0]), "moves", moves.controller}),
      MakeComponent("BlobShadow")};
  Add(node, line);
  TakeDoings(line, Points(line, "at").at(0), &moves);
}

// A piece has no clips, so it passes no moves to TakeDoings, and needs no timelines if nothing is
// written below it.
void CutsceneText::TakePiece(const SheetLine& line) {
  AllowOnly(line, {"at", "turn", "size"});
  const std::string mesh = line.words.empty() ? "" : bundle_.Find("Mesh", "kit_" + line.words[0]);
  if (mesh.empty()) line.Fail("name a piece of places/kit.json, such as paper_boat");
  NodeData node = StandingAt(line);
  node.Components = {MakeComponent("MeshRenderer", {"mesh", mesh, "materials", bundle_.Find("Material", "kit|paper")})};
  Add(node, line);
  if (!line.below.empty()) TakeDoings(line, Points(line, "at").at(0), nullptr);
}

// Sets another time of day, instead of the scene's own light.
void CutsceneText::TakeLight(const SheetLine& line) {
  // The fields are those that the class Surroundings declares, so a new one there can be used in
  // the text without a change here. Commas become spaces: "1,0.9,0.8" is stored as "1 0.9 0.8".
  ComponentData light = MakeComponent("Surroundings");
  for (auto& [field, value] : line.values) {
    if (!bundle_.Class("Surroundings")->Declared().FindField(field)) line.Fail("light has no " + field);
    light.Fields.insert(light.Fields.end(), {field, ReplaceAll(value, ",", " ")});
  }
  NodeData node = MakeNode(line.name);
  node.Components = {light};
  Add(node, line);
  TakeDoings(line, Vec3(0), nullptr);
}

// Returns the clip for a walk and its speed, so that the feet don't slide on the ground.
std::string CutsceneText::PaceOf(const SheetLine& line, const Gltf& clips, float speed) const {
  std::string best;
  float nearest = 1e9f, stride = 1;
  for (const char* name : {"escort", "run", "rush"}) {
    Ref<AnimationClip> clip = clips.ReadClip(name);
    // The pace is the clip's travel along z divided by its length. Clips that are missing or don't
    // move forward are skipped.
    const float pace = clip ? clip->Travel(0, 1).z / clip->length : 0;
    if (pace <= 0) continue;
    // The logarithm makes half the pace as far off as double. For a speed of 3, a clip of pace 1.5
    // is off by 0.69 and one of pace 4 by 0.29, so the second wins and plays at 3 / 4 = 0.75 of
    // its speed.
    if (const float off = std::abs(std::log(speed / pace)); off < nearest) {
      nearest = off;
      best = name;
      stride = speed / pace;
    }
  }
  if (best.empty()) line.Fail("this model has no clip for walking");
  return best + "," + Numbers({stride});
}

// Writes the actions of one thing as components on a node beside the stage. `start` moves along
// with the walks in the order they are written, so a walk without "from" continues where the one
// above it ended. Without `moves` there are no cues, and a walk slides like a float.
void CutsceneText::TakeDoings(const SheetLine& figure, Vec3 start, const Moves* moves) {
  NodeData node = MakeNode("Timelines for " + figure.name);
  node.Components = {MakeComponent("SequenceActor", {"actor", "Stage/" + figure.name})};
  // Clips by their starting time, each with its speed. An action sets its own start by assignment,
  // but adds the "Stand" at its end with emplace, which leaves an existing cue alone. So for a
  // walk "2-5" and a clip at 5, the clip wins in whichever order the two are written.
  std::map<float, std::string> cues{{0.0f, "Stand,1"}};
  float end = 0;
  for (const SheetLine& line : figure.below) {
    const Time time = TimeOf(line);
    const std::vector<std::string> when{"at", Numbers({time.at}), "seconds", Numbers({time.seconds})};
    auto add = [&](const std::string& kind, std::vector<std::string> fields) {
      fields.insert(fields.begin(), when.begin(), when.end());
      node.Components.push_back(MakeComponent(kind, fields));
    };
    end = std::max(end, time.at + time.seconds);
    if (line.part == "walk" || line.part == "float") {
      AllowOnly(line, {"from", "to"});
      if (line.Find("from")) start = Points(line, "from").at(0);
      std::vector<Vec3> way = Points(line, "to");
      way.insert(way.begin(), start);
      start = way.back();
      float length = 0;
      for (size_t i = 1; i < way.size(); ++i) length += glm::distance(way[i - 1], way[i]);
      if (time.seconds <= 0) line.Fail("give the walk some time, as in \"2-5: walk to=61,80\"");
      const bool slides = line.part == "float" || !moves;
      add("walk", {"way", Written(way), "slides", slides ? "true" : "false"});
      if (!slides) {
        // Tests the way every half metre, and half a metre above it, since the straight line
        // between two points may dip a little below uneven ground.
        for (float along = 0; along <= length; along += 0.5f)
          if (const Vec3 at = PointOnWay(way, along); !ground_.IsFree(at + Vec3(0, 0.5f, 0), 0))
            line.Fail("this walk leads through a wall");
        // The speed is the length of the way over its time: 6 m in 3 s need a clip for 2 m/s.
        cues[time.at] = PaceOf(line, moves->clips, length / time.seconds);
        cues.emplace(time.at + time.seconds, "Stand,1");
      }
    } else if (line.part == "show") {
      add("show", {});
    } else if (line.part == "turn") {
      AllowOnly(line, {"to"});
      add("turn", {"to", Written(Points(line, "to").at(0))});
    } else if (line.part == "play" && moves && line.words.size() == 1) {
      if (std::ranges::find(moves->clips.clips, line.words[0], &Gltf::Note::name) == moves->clips.clips.end())
        line.Fail("this model has no clip " + line.words[0]);
      cues[time.at] = line.words[0] + ",1";
      // A clip with a single time gets no "Stand" after it, so its cue holds until the next one.
      if (time.seconds > 0) cues.emplace(time.at + time.seconds, "Stand,1");
    } else {
      line.Fail("there is no action " + line.part +
          ". Figures have walk, float, turn, show and clips, pieces only float, turn and show");
    }
  }
  if (moves) {
    std::string list;
    for (auto& [at, cue] : cues) list += (list.empty() ? "" : ";") + Numbers({at}) + "," + cue;
    // The map sorts the cues by time, giving a list such as "0,Stand,1;2,run,0.75;5,Stand,1". The
    // timeline lasts until the latest end of an action or the last cue, whichever is later. There
    // is at least the cue at 0, so rbegin is valid.
    node.Components.push_back(MakeComponent(
        "AnimationTimeline", {"at", "0", "seconds", Numbers({std::max(end, cues.rbegin()->first)}), "cues", list}));
  }
  root_.Children.push_back(node);
}

// ---- events

void CutsceneText::TakeEvents(const SheetLine& line) {
  NodeData& events = root_.Children.emplace_back(MakeNode("Events"));
  for (const SheetLine& event : line.below) {
    const Time time = TimeOf(event);
    const ClassInfo* kind = bundle_.Class(event.part);
    // The part of an event is the name of a class. One object is made just to test that the class
    // is a SequenceItem, so other classes can't be used as events.
    if (!kind || !kind->Make().As<SequenceItem>()) event.Fail("there is no event " + event.part);
    ComponentData component = MakeComponent(event.part, {"at", Numbers({time.at}), "seconds", Numbers({time.seconds})});
    auto set = [&](const std::string& field, const std::string& text) {
      if (!kind->Declared().FindField(field)) event.Fail(event.part + " has no " + field);
      CheckText(event, field, text);
      component.Fields.insert(component.Fields.end(), {field, text});
    };
    for (auto& [field, text] : event.values) set(field, text);
    // A bare word is short for a field with the value "true", and it fails like any other field if
    // the class doesn't declare it.
    for (auto& word : event.words) set(word, "true");
    events.Components.push_back(component);
  }
}

// Checks fields with "Text" in their name, which contain keys. A subtitle has at most two lines of 40 letters.
void CutsceneText::CheckText(const SheetLine& line, const std::string& field, const std::string& key) {
  if (field.find("Text") == field.npos || key.empty()) return;
  auto text = texts_.find(key);
  if (text == texts_.end()) line.Fail("content/texts has no " + key);
  if (line.part != "subtitle") return;
  // The texts hold a line break as a backslash and an n, which have to become a real break before
  // the lines can be counted.
  const std::string broken = ReplaceAll(text->second.text, "\\n", "\n");
  const auto lines = Split(broken, '\n');
  // So 60 letters without a break pass, but with a break neither line may have more than 40.
  const size_t longest = lines.size() == 1 ? 80 : 40;  // a text without a line break may be wrapped by the screen
  if (lines.size() > 2 || std::ranges::any_of(lines, [&](auto each) { return LetterCount(each) > longest; }))
    line.Fail(key + " is longer than two lines of 40 letters");
}
