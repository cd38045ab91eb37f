# The rooms of the client. A room can include only those above it; the build refuses
# others. Each names the libraries that only it uses.
# To use something of a room below, call it by name (panels, managers, events), or through a
# base class such as client/entity/surroundings.h.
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
room(net client/net)              # the connection, and the server's objects
room(records client/records)      # rows that the server keeps of players, scenes and items, one file for each subject
room(tables client/tables)        # the config tables: rows, loaders and look-ups, one file for each subject
room(effects client/effects)      # effects, flights, sounds, loaded models, picture quality
room(scenes client/scenes)        # levels: ground, scenery, streaming, paths
room(things client/things)        # the player's items: kinds, counts, and what they are worth to the player
room(ui client/ui)                # panels and their widgets
room(services client/services)    # what several rooms and screens share: open functions, VIP, activities
room(entity client/entity)        # people, monsters and mounts in the world, and their name plates
room(combat client/combat)        # fights
room(figures client/figures)      # figures on the stages of panels
room(play client/play)            # the player in the world: cameras, input, maps, the state of the scene
room(login client/login)          # from the start to the chosen character
room(world client/world)          # changing scenes
room(behaviour client/behaviour)  # automatic actions: behaviour trees, guides, links
room(hud client/hud)              # the main screen
room(kits client/kits)            # what several features share, one folder for each subject
room(features client/features)    # the screens, one folder for each feature; they call each other by name
room(devtools client/devtools PkgConfig::LUA)  # the console, scripts, and the scripted player

room(packer client/packer PkgConfig::RSVG PNG::PNG ZLIB::ZLIB astcenc::astcenc)
