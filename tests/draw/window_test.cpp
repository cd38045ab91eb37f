#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/draw/device.h"
#include "platform/window/window.h"

static void Push(SDL_Event event) { SDL_PushEvent(&event); }

TEST(WindowTest, HandsOnWhatHappensInPixelsOfThePicture) {
  Window window({.width = 400, .height = 200, .headless = true});
  window.TakeEvents();
  GraphicsDevice::Current().SetSize(200, 100);  // smaller than the window
  Push({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_RIGHT, .x = 100, .y = 20}});
  Push({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 77, .x = 0.5f, .y = 0.25f}});
  Push({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 99, .x = 1, .y = 1}});
  Push({.tfinger = {.type = SDL_FINGERUP, .fingerId = 77}});
  Push({.tfinger = {.type = SDL_FINGERMOTION, .fingerId = 99, .x = 0, .y = 0, .dx = 0.1f, .dy = 0.1f}});
  Push({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 100}});
  Push({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_ESCAPE}}});
  Push({.type = SDL_QUIT});
  auto events = window.TakeEvents();
  ASSERT_EQ(events.size(), 8u);
  using enum WindowEvent::Kind;
  EXPECT_EQ(events[0].kind, PointerDown);
  EXPECT_EQ(events[0].button, 2);
  EXPECT_EQ(events[0].at, Vec2(50, 90));
  EXPECT_EQ(events[1].at, Vec2(100, 75));
  std::vector<int> pointers;
  for (int i = 1; i < 6; ++i) pointers.push_back(events[size_t(i)].pointer);
  EXPECT_EQ(pointers, (std::vector{1, 2, 1, 2, 1}));  // the number of a lifted finger is used again
  EXPECT_EQ(events[4].delta, Vec2(20, -10));
  EXPECT_EQ(events[6].text, "Escape");
  EXPECT_EQ(events[7].kind, Quit);
}

TEST(WindowTest, NamesKeysByTheirLetterAndTheirPlace) {
  Window window({.headless = true});
  window.TakeEvents();
  struct Case {
    SDL_Keycode letter;
    SDL_Scancode at;
    const char *name, *place;
  } cases[] = {
      {SDLK_z, SDL_SCANCODE_W, "Z", "W"},                     // French
      {0x43C, SDL_SCANCODE_V, "V", "V"},                      // Russian, which has no Latin letters
      {SDLK_ESCAPE, SDL_SCANCODE_CAPSLOCK, "Escape", "Escape"},  // as the player has set it
  };
  for (auto& [letter, at, name, place] : cases) {
    Push({.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = at, .sym = letter}}});
    const std::vector<WindowEvent> events = window.TakeEvents();
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].text, name);
    EXPECT_EQ(events[0].place, place);
  }
}

TEST(WindowTest, SaysWhyThereIsNone) {
  SDL_setenv("DISPLAY", ":nowhere", 1);
  for (const char* drivers : {"x11", "x11,offscreen"}) {
    SDL_setenv("SDL_VIDEODRIVER", drivers, 1);
    try {
      Window window;
      ADD_FAILURE() << "a window without a display";
    } catch (const std::runtime_error& error) {
      EXPECT_TRUE(std::string(error.what()).starts_with("no display")) << error.what();
    }
  }
  SDL_setenv("SDL_VIDEODRIVER", "", 1);
  Window window({.headless = true});  // a window can open again
  EXPECT_EQ(GraphicsDevice::Current().Read()->width, 1280);
}
