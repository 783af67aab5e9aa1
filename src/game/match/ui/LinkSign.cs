using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells under the score that nothing comes from the other player, and how long the match still waits for him.</summary>
public sealed class LinkSign : Component
{
	/// <summary>Seconds of silence from which on words stand beside the sign.</summary>
	const float WordsFrom = 3;

	/// <summary>Seconds in which the sign fades out and in.</summary>
	const float Breath = 1.2f;

	Node? sign;

	protected override void OnCreated()
	{
		sign = Node.Find("Sign");
		sign.SetShown(false);
	}

	protected override void OnUpdate()
	{
		var silence = FrameManager.Instance.OpponentSilence;
		sign.SetShown(silence > 0);
		if (silence <= 0)
			return;

		var words = silence >= WordsFrom;
		this.SetText("Words", words ? $"{TextManager.Instance["TXT_00525"]} {Math.Max(0, MatchRule.LongestAbsence - (int)silence)}" : "", words);
		this.SetShown("Ground", words);
		if (Node.Find("Bars") is { } bars)
			bars.GetOrAdd<CanvasGroup>().Alpha = 0.65f + 0.35f * MathF.Cos(MathF.Tau * silence / Breath);
	}
}
