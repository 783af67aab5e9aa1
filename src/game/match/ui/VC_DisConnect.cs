namespace ZT4.Client;

/// <summary>Resets the ball and the players behind the message that the connection was lost.</summary>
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
