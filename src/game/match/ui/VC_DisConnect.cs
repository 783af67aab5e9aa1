namespace ZT4.Client;

/// <summary>Opens when the connection to the server is lost, and resets the ball, the shooter and the keeper.</summary>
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
