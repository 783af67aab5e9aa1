namespace ZT4.Client;

/// <summary>Ends a visual effect that the skill has started earlier.</summary>
public sealed class MStopEffect3d : MechanismBase
{
	public override void Apply()
	{
		base.Apply();
		if (Enum.TryParse<EffectID>(GetText("stopEffectName"), true, out var id))
			Effects.Instance.Stop(id);
	}
}
