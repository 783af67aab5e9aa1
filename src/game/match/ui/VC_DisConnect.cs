namespace ZT4.Client;

/// <summary>
/// Shows that the game is reconnecting to the server. Also resets the ball, the shooter and the keeper, because the disconnect has
/// interrupted their round.
/// </summary>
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
