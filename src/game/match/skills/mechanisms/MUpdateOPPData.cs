namespace ZT4.Client;

/// <summary>Changes tuning values of the player against whom a skill was used.</summary>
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
