// Makes a film of pictures: build/make_film content/films/opening.txt writes content/films/opening.webm. Run it after a
// change of the text, or of a file that the text names. The packer packs the film as it is.
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cstdio>

#include "film_plan.h"
#include "platform/audio/audio_clip.h"
#include "platform/device/files.h"
#include "platform/draw/png.h"
#include "platform/video/film_writer.h"

namespace {
const std::string content = "content/";

// Fades the sound out at the end of the film.
struct FadingSound : SoundStream {
  Ref<SoundStream> source;
  double length, heard = 0;
  FadingSound(Ref<SoundStream> from, double seconds) : source(from), length(seconds) {
    channels = from->channels, rate = from->rate;
  }
  size_t Read(int16_t* samples, size_t frames) override {
    frames = source->Read(samples, frames);
    for (size_t i = 0; i < frames; ++i, heard += 1.0 / rate)
      for (int c = 0; c < channels; ++c)
        samples[i * size_t(channels) + size_t(c)] *= std::clamp((length - heard) / 2, 0.0, 1.0);
    return frames;
  }
  void Rewind() override {}
};

Ref<Texture> ReadPicture(const std::string& file) {
  Ref<Texture> picture = New<Texture>();
  ReadPng(Files::Read(content + file), *picture);
  return picture;
}

// Reads an SVG drawing in the size of the film. Its colours are multiplied with their alpha.
Ref<Texture> ReadDrawing(const std::string& file, int width, int height) {
  GError* error = nullptr;
  RsvgHandle* handle = rsvg_handle_new_from_file((content + file).c_str(), &error);
  if (!handle) throw std::runtime_error(file + ": " + error->message);
  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
  cairo_t* drawing = cairo_create(surface);
  RsvgRectangle area{0, 0, double(width), double(height)};
  rsvg_handle_render_document(handle, drawing, &area, nullptr);
  cairo_surface_flush(surface);
  Ref<Texture> picture = Texture::Make(width, height);
  for (int y = 0; y < height; ++y) {
    const int row = height - 1 - y;
    const uint8_t* from = cairo_image_surface_get_data(surface) + cairo_image_surface_get_stride(surface) * row;
    uint8_t* to = picture->pixels.data() + size_t(y) * size_t(width) * 4;
    for (int x = 0; x < width; ++x, from += 4, to += 4) {
      to[0] = from[2];
      to[1] = from[1];
      to[2] = from[0];
      to[3] = from[3];
    }
  }
  cairo_destroy(drawing);
  cairo_surface_destroy(surface);
  g_object_unref(handle);
  return picture;
}

struct Step {
  int low, high, share;
};  // two neighbouring pixels, and the share of the second in 256 parts

std::vector<Step> Steps(int count, int size, float middle, float zoom) {
  std::vector<Step> steps;
  for (int i = 0; i < count; ++i) {
    float place = (middle + ((float(i) + 0.5f) / float(count) - 0.5f) / zoom) * float(size) - 0.5f;
    place = std::clamp(place, 0.0f, float(size - 1));
    int low = int(place);
    steps.push_back({low, std::min(low + 1, size - 1), int((place - float(low)) * 256)});
  }
  return steps;
}

// Draws the visible part of a picture over the frame.
void Draw(const Texture& picture, FilmPlan::View view, int opacity, Texture& frame) {
  const std::vector<Step> columns = Steps(frame.width, picture.width, view.middle.x, view.zoom);
  const std::vector<Step> rows = Steps(frame.height, picture.height, view.middle.y, view.zoom);
  uint8_t* to = frame.pixels.data();
  for (const Step& row : rows) {
    const uint8_t* low = picture.pixels.data() + size_t(row.low) * size_t(picture.width) * 4;
    const uint8_t* high = picture.pixels.data() + size_t(row.high) * size_t(picture.width) * 4;
    for (const Step& column : columns) {
      for (int c = 0; c < 3; ++c) {
        int a = low[column.low * 4 + c] * (256 - column.share) + low[column.high * 4 + c] * column.share;
        int b = high[column.low * 4 + c] * (256 - column.share) + high[column.high * 4 + c] * column.share;
        int color = (a * (256 - row.share) + b * row.share) >> 16;
        to[c] = uint8_t((to[c] * (256 - opacity) + color * opacity) >> 8);
      }
      to += 4;
    }
  }
}

std::string Make(const FilmPlan& plan) {
  Ref<SoundStream> sound;
  if (!plan.sound.empty()) {
    Ref<AudioClip> clip = New<AudioClip>();
    clip->Load(Files::Read(content + plan.sound));
    sound = New<FadingSound>(clip->Stream(), plan.length);
  }
  std::vector<Ref<Texture>> pictures;
  for (const FilmPlan::Part& part : plan.parts) pictures.push_back(ReadPicture(part.file));
  Ref<Texture> title;
  if (!plan.title.empty()) title = ReadDrawing(plan.title, plan.width, plan.height);

  constexpr double blend = 1;  // seconds
  FilmWriter out(plan.width, plan.height, plan.rate, sound);
  Ref<Texture> frame = Texture::Make(plan.width, plan.height);
  for (int i = 0; i < int(plan.length * plan.rate); ++i) {
    const double time = double(i) / plan.rate;
    for (size_t p = 0; p < plan.parts.size(); ++p) {
      const FilmPlan::Part& part = plan.parts[p];
      if (time < part.start || time >= part.start + part.seconds + blend) continue;
      const float share = float((time - part.start) / (part.seconds + blend));
      const FilmPlan::View view{
          glm::mix(part.from.middle, part.to.middle, share), glm::mix(part.from.zoom, part.to.zoom, share)};
      Draw(*pictures[p], view, p == 0 ? 256 : std::min(int((time - part.start) / blend * 256), 256), *frame);
    }
    const int opacity = int(std::clamp(time - (plan.length - plan.titleSeconds), 0.0, 1.0) * 256);
    for (size_t b = 0; title && opacity > 0 && b < frame->pixels.size(); ++b) {
      const int covered = title->pixels[b | 3] * opacity >> 8;
      frame->pixels[b] = uint8_t((title->pixels[b] * opacity >> 8) + frame->pixels[b] * (255 - covered) / 255);
    }
    out.Add(*frame);
  }
  return out.Finish();
}
}  // namespace

int main(int count, char** words) {
  if (count != 2) return std::fprintf(stderr, "make_film content/films/NAME.txt\n"), 2;
  try {
    const std::string text = words[1], film = text.substr(0, text.rfind('.')) + ".webm";
    Files::Write(film, Make(FilmPlan::Read(Files::Read(text))));
    std::printf("%s: %lld KB\n", film.c_str(), static_cast<long long>(Files::Length(film) / 1024));
  } catch (const std::exception& error) { return std::fprintf(stderr, "%s: %s\n", words[1], error.what()), 1; }
}
