# On other screens everybody has a name as long as names may be.
s/\bLi\b/MeadowWarmth/g
s/\bWen\b/WarmthMeadow/g
