using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Shows a warning below the score when the opponent's connection is interrupted. After a moment, it also shows how long the match waits
/// for them.
/// </summary>
public sealed class ConnectionWarning : Component
{
	/// <summary>How long the opponent's connection must be interrupted before the warning also shows a text, in seconds.</summary>
	const float TextDelay = 3;

	int shownSeconds;

	protected override void OnUpdate()
	{
		var silence = FrameManager.Instance.OpponentSilence;
		var seconds = (int)MathF.Ceiling(silence);
		if (seconds == shownSeconds)
			return;

		shownSeconds = seconds;
		this.SetShown("Short", silence is > 0 and < TextDelay);
		this.SetShown("Long", silence >= TextDelay);
		var waitingText = TextManager.Instance.Fill(Texts.WaitingForPlayer, DataCenter.Instance.OppPlayerMsg?.BasicData?.Nickname);
		this.ReplaceText("Words", $"{waitingText} {Math.Max(0, MatchRule.ReconnectTimeout - seconds)}");
	}
}
