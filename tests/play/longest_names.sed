# Gives players the longest possible names, to test other screen sizes.
s/\bLi\b/MeadowWarmth/g
s/\bWen\b/WarmthMeadow/g
