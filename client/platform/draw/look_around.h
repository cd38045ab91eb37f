#pragma once

// For a game that nobody looks at: what Cameras::DrawAll does for everybody else, such as telling nodes that they are in
// sight, without the picture.
void LookAround();
