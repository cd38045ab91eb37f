/*
 * Reads the game's real figures and checks their space, skeletons, triangles, clips and simpler
 * versions, then checks the small language that describes animation graphs. The figure tests open
 * a file through Open and measure the meshes or clips it yields. Damaged models and faulty graphs
 * must end in a ContentError that names the place. Numbers such as 26 joints belong to the content
 * files, so a changed figure may need new ones here.
 */
#include <gtest/gtest.h>

#include "packer/models/coarse.h"
#include "packer/models/gltf.h"
#include "packer/models/graph.h"
#include "platform/device/files.h"

static Gltf Open(const std::string& stem) {
  std::string file = "content/figures/" + stem + ".glb";
  return Gltf(file, Files::Read(file));
}

// Adds up positions from the node to the root, where the parent is negative. Rotations are left
// out, so a turned bone on the way would give a wrong place.
static Vec3 PlaceOf(const Gltf& gltf, int node) {  // for bones without a rotation
  return node < 0 ? Vec3(0) : gltf.nodes[size_t(node)].place.position + PlaceOf(gltf, gltf.nodes[size_t(node)].parent);
}

TEST(Gltf, FiguresStandInOurSpace) {
  const Gltf body = Open("body_heron_m"), head = Open("head_topknot");
  // Counts the nodes that carry no mesh.
  EXPECT_EQ(std::ranges::count(body.nodes, -1, &Gltf::Node::mesh), 32);
  ASSERT_EQ(body.skins.size(), 1u);
  EXPECT_EQ(body.skins[0].joints.size(), 26u);
  EXPECT_EQ(body.Path(body.FindNode("hand_R")), "Root/hips/spine/body_01/arm_R/fore_R/hand_R");
  EXPECT_GT(PlaceOf(body, body.FindNode("hand_R")).x, 0.3f);  // looks along z, with the right hand at +x

  Ref<Mesh> face = head.ReadMesh(0, 0), robe = body.ReadMesh(0, 0);
  EXPECT_NEAR(face->bounds.Max().y, 1.9f, 0.11f);  // with the hair
  EXPECT_NEAR(robe->bounds.Min().y, 0, 0.01f);
  Vec3 brush = PlaceOf(body, body.FindNode("arm_R"));
  // A bind pose takes a point from the mesh into the space of its bone. The bone's own place must
  // therefore land on zero. The 10 is the place of arm_R among the joints of this skin.
  Vec4 bound = robe->bindPoses[10] * Vec4(brush, 1);  // from the mesh to its bone, here at rest
  EXPECT_NEAR(glm::length(Vec3(bound)), 0, 1e-4f);

  // Triangles must face the same way as their normals, and colours must not change.
  int outwards = 0, all = 0;
  // The cross product gives the side from which the corners run counter-clockwise, and it must
  // agree with the normal of the first corner. One triangle in a hundred may differ: of 1000, at
  // least 991 must agree.
  for (size_t i = 0; i < robe->parts[0].size(); i += 3, ++all) {
    const uint32_t* corner = &robe->parts[0][i];
    Vec3 a = robe->positions[corner[0]], b = robe->positions[corner[1]], c = robe->positions[corner[2]];
    outwards += glm::dot(glm::cross(b - a, c - a), robe->normals[corner[0]]) > 0;
  }
  EXPECT_GT(outwards, all * 99 / 100);
  // The highest byte is the opacity; red lies in the lowest.
  EXPECT_EQ(robe->colors[0] >> 24, 255u);
}

TEST(Coarse, FiguresGetSimplerStepByStepAndKeepTheirSizeAndColours) {
  const Gltf body = Open("body_heron_m");
  const Ref<Mesh> robe = WithCoarse(body.ReadMesh(0, 0));
  auto mean = [](const Mesh& mesh) {  // the average colour, by area
    Vec3 sum(0);
    float whole = 0;
    for (size_t i = 0; i < mesh.parts[0].size(); i += 3) {
      const uint32_t* corner = &mesh.parts[0][i];
      const Vec3 a = mesh.positions[corner[0]];
      // The length of this product is twice the area. The factor doesn't matter, as it is in both
      // `sum` and `whole`.
      const float area = glm::length(glm::cross(mesh.positions[corner[1]] - a, mesh.positions[corner[2]] - a));
      // The first corner's colour stands for the whole triangle.
      const uint32_t color = mesh.colors[corner[0]];
      sum += Vec3(color & 255, color >> 8 & 255, color >> 16 & 255) / 255.0f * area;
      whole += area;
    }
    return sum / whole;
  };
  int steps = 0;
  // Each step is compared with the next coarser one, until a step changes 0.08 or more. Steps
  // beyond that are meant to look different, so they aren't measured.
  for (const Mesh* mesh = robe.get(); mesh->coarse && mesh->coarse->change < 0.08f;
      mesh = mesh->coarse.get(), ++steps) {
    // A step must drop more than a tenth of the corners to be worth having: after 3000, fewer than
    // 2700.
    EXPECT_LT(mesh->coarse->parts[0].size(), mesh->parts[0].size() * 9 / 10);
    // Size and colour are compared with the finest mesh and not with the previous step, so that
    // small errors can't add up unseen.
    EXPECT_LT(glm::distance(mesh->coarse->bounds.extent, robe->bounds.extent), mesh->coarse->change * 2);
    EXPECT_LT(glm::distance(mean(*mesh->coarse), mean(*robe)), 0.04f);
  }
  EXPECT_GE(steps, 3);
}

TEST(Coarse, AWolfKeepsItsLegs) {
  const Ref<Mesh> wolf = WithCoarse(Open("monster_ridgewolf").ReadMesh(0, 0));
  auto legs = [&](const Mesh& mesh) {  // the surface of the lowest third
    // The extent is half the height, so two thirds of it are one third of the whole: a wolf 0.9
    // high has an extent of 0.45, and the line lies 0.3 above its feet. It comes from the finest
    // mesh, so all steps are measured below the same height.
    const float low = wolf->bounds.Min().y + wolf->bounds.extent.y * 2 / 3;
    float area = 0;
    for (size_t i = 0; i < mesh.parts[0].size(); i += 3) {
      const uint32_t* corner = &mesh.parts[0][i];
      const Vec3 a = mesh.positions[corner[0]], b = mesh.positions[corner[1]], c = mesh.positions[corner[2]];
      // A triangle belongs to the legs if its centre lies below the line.
      if ((a.y + b.y + c.y) / 3 < low) area += glm::length(glm::cross(b - a, c - a)) / 2;
    }
    return area;
  };
  const Mesh* coarsest = wolf.get();
  while (coarsest->coarse) coarsest = coarsest->coarse.get();
  EXPECT_LT(coarsest->parts[0].size(), wolf->parts[0].size() / 2);
  // Thin parts tend to vanish first when triangles are merged. More than two fifths of the legs'
  // surface must remain, even in the coarsest step.
  EXPECT_GT(legs(*coarsest), legs(*wolf) * 2 / 5);
}

TEST(Gltf, ClipsKeepTheirTimeAndTakeOverTheWayOfTheirTwin) {
  const Gltf people = Open("people_clips");
  Ref<AnimationClip> run = people.ReadClip("run"), stand = people.ReadClip("Stand");
  EXPECT_TRUE(run->loops);
  EXPECT_NEAR(run->length, 0.64f, 1e-4f);
  // The last entry is the whole way of one round: 0.64 s at 4.8 m/s make 3.072 m.
  EXPECT_NEAR(run->travel.back().z, 0.64f * 4.8f, 0.01f);  // 4.8 metres per second, forward
  // A clip that stays in place has an empty list, so whoever reads `travel` must check before
  // taking its last entry.
  EXPECT_TRUE(stand->travel.empty());
  EXPECT_FALSE(people.ReadClip("Dead")->loops);
  // An unknown clip gives null and no exception.
  EXPECT_EQ(people.ReadClip("swim"), nullptr);
}

TEST(Gltf, ADamagedFileIsNamed) {
  const std::string bytes = Files::Read("content/figures/weapon_fan.glb");
  std::string circle = Files::Read("content/figures/head_topknot.glb");
  // The length stays the same, so the sizes stored in the file remain right and only the tree of
  // bones is broken. Following it without a check would never end.
  circle.replace(circle.find("[2,"), 3, "[1,");  // a bone becomes its own child
  // The file keeps its length here too, but its last corners point far beyond the vertices.
  const std::string withoutCorner = bytes.substr(0, bytes.size() - 8) + std::string(8, '\xFF');  // triangles come last
  // The first three are cut off early: nothing at all, less than the 12 bytes of a GLB header, and
  // a piece too short for the whole description.
  for (const std::string& damaged : {std::string(), bytes.substr(0, 11), bytes.substr(0, 100),
           bytes.substr(0, bytes.size() / 2), circle, withoutCorner})
    try {
      // Reading the mesh belongs to the test, since some damage may only show when the triangles
      // are fetched. The name is given without "content/", which the message must add.
      Gltf("figures/fan.glb", damaged).ReadMesh(0);
      ADD_FAILURE() << "read " << damaged.size() << " bytes without a complaint";
    } catch (const ContentError& error) {
      EXPECT_TRUE(std::string_view(error.what()).starts_with("content/figures/fan.glb: ")) << error.what();
    }
}

TEST(Graph, WaysForSeveralStatesGoFirst) {
  // States are numbered as they are declared: Stand 0, Walk 1, Bed 2. The line "from Stand Walk"
  // may name them before they appear.
  ControllerData graph = ReadGraph("a.txt",
      "flags run ill\nnumbers pace=2 skill_speed=1\nlayer base\nfrom Stand Walk\n  to Bed when ill !run in 0.5\n"
      "Stand\n  to Walk when run  # on foot\nWalk clip=Run speed=pace\nBed clip=none\n  to Stand at end\nlayer "
      "skill\nskills\n");
  const auto& stand = graph.layers[0].states[0];
  // The way to Bed comes from the shared "from" block and stands before Stand's own way to Walk.
  // With both flags in play, the order decides which is tried first.
  ASSERT_EQ(stand.ways.size(), 2u);
  EXPECT_EQ(stand.ways[0].to, "Bed");
  EXPECT_EQ(stand.ways[0].seconds, 0.5f);
  // The second condition is "!run", which holds while the flag is not set.
  EXPECT_FALSE(stand.ways[0].when[1].set);
  EXPECT_EQ(graph.layers[0].states[1].clip, "Run");
  EXPECT_TRUE(graph.layers[0].states[2].ways[0].atEnd);
  // The single word "skills" fills the layer with a whole series of named states.
  EXPECT_EQ(graph.layers[1].states[39].name, "Skill_7.Action_4");
  // Flags and numbers share one list in the order of their declaration: run, ill, then pace with
  // its 2.
  EXPECT_EQ(graph.parameters[2].value, 2);
}

TEST(Graph, MistakesAreNamed) {
  // The sentences with "a.txt:" also check the line. The two about an unknown target and an
  // unknown flag check only the wording.
  const std::pair<const char*, const char*> wrong[] = {
      {"Stand\n", "a.txt:1: \"Stand\" must come after"},
      {"layer a\nStand loud\n", "a.txt:2: a state has no \"loud\""},
      {"layer a\nStand\n  to Run\n", "a transition leads to Run"},
      {"layer a\nStand\nRun\n  to Stand when wet\n", "\"wet\" is not a flag"},
      {"layer a\nfrom Stand\n  to Run\nRun\n", "a.txt:2: layer a has no state Stand"},
  };
  for (auto& [text, sentence] : wrong) try {
      ReadGraph("a.txt", text);
      ADD_FAILURE() << text;
    } catch (const ContentError& error) {
      EXPECT_NE(std::string_view(error.what()).find(sentence), std::string_view::npos) << error.what();
    }
}
