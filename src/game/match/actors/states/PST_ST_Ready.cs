namespace ZT4.Client;

/// <summary>The shooter stands at the start of the run-up.</summary>
public sealed class PST_ST_Ready : PlayerState
{
	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_ST_Ready;
}
