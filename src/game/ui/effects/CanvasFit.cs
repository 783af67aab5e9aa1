using Engine;

namespace ZT4.Client;

/// <summary>Lets the canvas follow the screen's height on wide screens, and more and more its width on squarer ones.</summary>
public sealed class CanvasFit : Component
{
	const float Wide = 0.5625f, Square = 0.75f, LeastMatch = 0.2f;

	public static float getAspect() => (float)Screen.Height / Screen.Width;

	protected override void OnCreated() => Get<Canvas>()!.Match = MatchFor(getAspect());

	/// <summary>1 follows the height, 0 the width.</summary>
	public static float MatchFor(float aspect) => aspect > Square ? LeastMatch : aspect < Wide ? 1 : 1 - (1 - LeastMatch) * (aspect - Wide) / (Square - Wide);
}
