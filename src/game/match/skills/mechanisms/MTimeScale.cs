using Engine;

namespace ZT4.Client;

/// <summary>Slows down or speeds up the match for both players.</summary>
public sealed class MTimeScale : MechanismBase
{
	public override void Apply()
	{
		base.Apply();
		Clock.Scale = GetConig<float>("TimeScale");
	}

	public override void Revert()
	{
		if (!IsOver)
			return;
		IsOver = false;
		Clock.Scale = 1;
	}
}
