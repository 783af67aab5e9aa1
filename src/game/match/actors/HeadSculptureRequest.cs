using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A request to render a player's portrait.</summary>
sealed record HeadSculptureRequest(EquipedAppearanceData AppearanceData, RenderTexture? Texture, Action<RenderTexture>? CallBack);
