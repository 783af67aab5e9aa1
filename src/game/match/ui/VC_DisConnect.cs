namespace ZT4.Client;

/// <summary>The view for a lost connection. Resets the ball and the players in the background.</summary>
public sealed class VC_DisConnect : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (myPlayer == null || oppPlayer == null)
			return;
		Ball.GetBall()?.ResetBallState();
		GetShooter().ResetShooter();
		GetKeeper().ResetKeeper();
	}
}
