using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A request to render a player's portrait.</summary>
/// <param name="Texture">The texture to render to, or null to create one and cache it by player id</param>
sealed record HeadSculptureRequest(EquipedAppearanceData AppearanceData, RenderTexture? Texture, Action<RenderTexture>? CallBack);
