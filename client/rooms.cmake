# The rooms of the client, each with the libraries that it alone knows.
room(base client/base)
room(scene client/platform/scene)
room(widgets client/platform/widgets)
