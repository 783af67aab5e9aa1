namespace ZT4.Client;

/// <summary>Changes tuning values of the player whom a skill was used against, such as the reach of a keeper's dive.</summary>
public sealed class MUpdateOPPData : MechanismBase
{
	public override void Apply()
	{
		ApplyExpression();
		(UsedByOpponent ? myPlayer : oppPlayer)?.RecalEnhancedAbiliteis();
		IsOver = true;
	}

	protected override void ChangeConfig(IReadOnlyList<string> expressionLines) => Change(expressionLines, !UsedByOpponent);
}
