using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells under the score that nothing comes from the other player, and after a moment how long the match still waits for him.</summary>
public sealed class LinkSign : Component
{
	/// <summary>Seconds of silence from which on words stand beside the sign.</summary>
	const float TextDelay = 3;

	int shown;

	protected override void OnUpdate()
	{
		var silence = FrameManager.Instance.OpponentSilence;
		var seconds = (int)MathF.Ceiling(silence);
		if (seconds == shown)
			return;

		shown = seconds;
		this.SetShown("Short", silence is > 0 and < TextDelay);
		this.SetShown("Long", silence >= TextDelay);
		this.Write("Words", $"{TextManager.Instance.Fill(Texts.WaitingForPlayer, DataCenter.Instance.OppPlayerMsg?.BasicData?.Nickname)} {Math.Max(0, MatchRule.ReconnectTimeout - seconds)}");
	}
}
