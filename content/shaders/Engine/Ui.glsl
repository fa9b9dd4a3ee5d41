// The sprite shader under the name that widgets go by.
#include "Engine/Sprite.glsl"
#pragma name "UI/Default"
