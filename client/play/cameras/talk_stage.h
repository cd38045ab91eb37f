#pragma once
#include "platform/draw/camera.h"

class BaseEntity;

// For a talk: who speaks shall stand in the free part of the picture, which nothing of the panel covers.

// Corners of the room that somebody takes: his own, with his wings, or that of a rider with his mount.
std::vector<Vec3> RoomOf(const BaseEntity& entity);

// Where a camera that looks that way sees all points within `free`, a share of its picture from 0 to 1, and none nearer
// than `nearest` metres.
Vec3 EyeThatShows(const Camera& camera, Quat rotation, std::span<const Vec3> points, const Box2& free, float nearest);
