using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Somebody waits for a portrait.</summary>
/// <param name="Texture">where it must go; null for a picture of its own that is kept by the player's id</param>
sealed record HeadSculptureRequest(EquipedAppearanceData AppearanceData, RenderTexture? Texture, Action<RenderTexture>? CallBack);
