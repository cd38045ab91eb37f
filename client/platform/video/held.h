/*
 * Wraps FFmpeg's C objects in std::unique_ptr, so that each is freed by its own library function,
 * also when an exception passes.
 */
#pragma once
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>

// Objects of the film library that free themselves. Only for this folder.
template <auto Free>
struct Ending {
  template <class T>
  void operator()(T* thing) const {
    // These functions take the pointer's address to set it to null, which here changes just the
    // local copy.
    Free(&thing);
  }
};
template <class T, auto Free>
using Held = std::unique_ptr<T, Ending<Free>>;

using Frame = Held<AVFrame, &av_frame_free>;
using Packet = Held<AVPacket, &av_packet_free>;
using Codec = Held<AVCodecContext, &avcodec_free_context>;
using Resampler = Held<SwrContext, &swr_free>;

// Separate from `Ending`, because sws_freeContext takes the pointer itself.
struct EndScaler {
  void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};
using Scaler = std::unique_ptr<SwsContext, EndScaler>;
