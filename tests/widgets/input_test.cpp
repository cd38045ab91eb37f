/*
 * Checks when buttons, keys and touches count as pressed, held and lifted, frame by frame. Input
 * passed in between two frames shows its effect after the next Frame(), apart from a virtual
 * button's IsHeld(), which is true at once after a press.
 */
#include <SDL.h>

#include "platform/input/virtual_input.h"
#include "platform/input/window_input.h"
#include "tests/widgets/screen.h"

TEST_F(ScreenTest, AVirtualButtonGoesDownInExactlyTheNextFrame) {
  auto button = VirtualInput::AddButton("Jump");
  EXPECT_EQ(VirtualInput::FindButton("jump"), nullptr);
  std::string seen;
  for (int i = 0; i < 5; ++i) {
    if (i == 1) button->Press();
    if (i == 2) {
      // Pressing what is held starts nothing new. The press from the round before shows as 'd'
      // here although the button is already released, and the release shows as 'u' one round
      // later.
      button->Press();
      button->Release();
    }
    seen += button->WentDown() ? 'd' : button->WentUp() ? 'u' : button->IsHeld() ? 'h' : '-';
    Frame();
  }
  EXPECT_EQ(seen, "-hdu-");
}

TEST_F(ScreenTest, KeysAreSeenForOneFrameAndHeldUntilLifted) {
  Input::Key("A", true);
  EXPECT_FALSE(Input::IsHeld("A")) << "it counts from the next frame on";
  Frame();
  EXPECT_TRUE(Input::WentDown("A") && Input::IsHeld("A"));
  Input::Key("A", true);  // as if the keyboard repeats the key
  Input::Text("ü");
  Frame();
  EXPECT_FALSE(Input::WentDown("A"));
  // A repeated key doesn't go down again, but it is listed as typed, in order with the text.
  ASSERT_EQ(Input::Typed().size(), 2u);
  EXPECT_EQ(Input::Typed()[0].key + Input::Typed()[1].text, "Aü");
  Input::Key("A", false);
  Frame();
  EXPECT_TRUE(Input::WentUp("A") && !Input::IsHeld("A") && Input::Typed().empty());
}

TEST_F(ScreenTest, TurningToAnotherWindowLetsGoOfEverything) {
  Window window({.headless = true});
  PassInputOn(window);
  Input::Finger(Input::mouse, Input::Phase::Down, 10, 10);
  Frame();
  ASSERT_TRUE(Input::FindTouch(Input::mouse));
  SDL_Event turned{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
  SDL_PushEvent(&turned);
  PassInputOn(window);
  Frame();
  Frame();
  EXPECT_FALSE(Input::FindTouch(Input::mouse));
}
