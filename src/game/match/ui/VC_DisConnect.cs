namespace ZT4.Client;

/// <summary>Tidies the pitch up behind the notice that the link was lost.</summary>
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
