# The rooms of the client, in the order in which they may include one another (the build refuses others),
# each with the libraries that it alone knows. What a room needs of those below it, it asks for by name:
# panels, managers, events; or by a class that they derive from, as client/entity/surroundings.h.
pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2)
pkg_check_modules(HARFBUZZ REQUIRED IMPORTED_TARGET harfbuzz)
pkg_check_modules(OPENAL REQUIRED IMPORTED_TARGET openal)
pkg_check_modules(VORBIS REQUIRED IMPORTED_TARGET vorbisfile vorbisenc vorbis ogg)
pkg_check_modules(FFMPEG REQUIRED IMPORTED_TARGET libavformat libavcodec libavutil libswscale libswresample)
pkg_check_modules(BULLET REQUIRED IMPORTED_TARGET bullet)
pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0)
pkg_check_modules(ZIP REQUIRED IMPORTED_TARGET libzip)
pkg_check_modules(PUGIXML REQUIRED IMPORTED_TARGET pugixml)
pkg_check_modules(LUA REQUIRED IMPORTED_TARGET lua5.4-c++)
find_package(Freetype REQUIRED)
find_package(PNG REQUIRED)
pkg_check_modules(WEBP REQUIRED IMPORTED_TARGET libwebp)
find_package(ZLIB REQUIRED)
pkg_check_modules(DEFLATE REQUIRED IMPORTED_TARGET libdeflate)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(SDL2 REQUIRED)
find_package(astcenc REQUIRED)
find_path(RECAST_INCLUDE Recast.h PATH_SUFFIXES recastnavigation REQUIRED)
find_library(RECAST_LIBRARY Recast REQUIRED)
find_library(DETOUR_LIBRARY Detour REQUIRED)

room(base client/base)
room(wire client/net/wire)
include(client/net/wire/messages.cmake)
include(client/net/properties.cmake)

# The engine.
room(scene client/platform/scene)
room(device client/platform/device CURL::libcurl OpenSSL::Crypto PkgConfig::ZIP ZLIB::ZLIB SDL2::SDL2)
room(assets client/platform/assets PkgConfig::DEFLATE)
room(draw client/platform/draw PkgConfig::GLES PNG::PNG PkgConfig::WEBP)
room(particles client/platform/effects)
room(window client/platform/window SDL2::SDL2)
room(input client/platform/input)
room(widgets client/platform/widgets)
room(text client/platform/text Freetype::Freetype PkgConfig::HARFBUZZ)
room(anim client/platform/anim)
room(physics client/platform/physics PkgConfig::BULLET)
room(nav client/platform/nav ${RECAST_LIBRARY} ${DETOUR_LIBRARY})
target_include_directories(nav SYSTEM PRIVATE ${RECAST_INCLUDE})
room(audio client/platform/audio PkgConfig::OPENAL PkgConfig::VORBIS SDL2::SDL2)
room(voice client/platform/voice)
room(video client/platform/video PkgConfig::FFMPEG)
room(sequencer client/platform/sequencer)
room(engine client/platform/engine)
set(PLATFORM ${ROOMS})

# The game.
room(core client/core PkgConfig::PUGIXML)  # start, updates, tables and texts as such, events, timers
room(net client/net)              # the connection, and what the server tells
room(records client/records)      # what the server keeps in rows of a player, a scene or a thing, a file a subject
room(tables client/tables)        # what each config table says, a file a subject: rows, loader, look-ups
room(effects client/effects)      # effects, flights, sounds, loaded models, picture quality
room(scenes client/scenes)        # levels: ground, scenery, streaming, ways
room(things client/things)        # what he has and wears: its kinds and counts, what it is worth to him, what he can spare
room(ui client/ui)                # panels and their widgets
room(services client/services)    # what screens share with the rooms below: open functions, VIP, activities
room(entity client/entity)        # who lives there: people, monsters, mounts, and their name plates
room(combat client/combat)        # how they fight
room(figures client/figures)      # figures on the stages of panels
room(play client/play)            # what the player does with it: cameras, input, maps, the state of the scene
room(login client/login)          # from the start to a chosen role
room(world client/world)          # from scene to scene
room(behaviour client/behaviour)  # what runs by itself: trees, guides, "go there"
room(hud client/hud)              # what a player sees while he plays
room(kits client/kits)            # what only features share, a folder a subject
room(features client/features)    # the screens, a folder a feature; they meet by names, not by headers
room(devtools client/devtools PkgConfig::LUA)  # the console, scripts, and the scripted player

room(packer client/packer PkgConfig::RSVG PNG::PNG ZLIB::ZLIB astcenc::astcenc)
