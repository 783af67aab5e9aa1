/*
 * Starts a configured effect, either attached to an anchor node or played once at the position the
 * anchor has at that moment. Revert stops it by the id that Apply stored, except in fast play,
 * where the id is only cleared.
 */
using Base;

namespace ZT4.Client;

/// <summary>Plays a 3D effect at an anchor.</summary>
public sealed class MAddEffect3d : MechanismBase
{
	EffectID effectId;

	public override void Apply()
	{
		base.Apply();
		string name = GetText("particleName"), anchorName = GetText("particleDummyPos"), scaleText = GetText("particleZoom");
		if (name.Length == 0)
		{
			Log.Error("particle name is empty");
			return;
		}
		// Case is ignored. A name that matches no EffectID becomes None without an error, and None
		// is still passed to Effects below.
		effectId = Enum.TryParse<EffectID>(name, true, out var id) ? id : EffectID.None;
		if (anchorName.Length == 0)
		{
			Log.Error("particle pos is empty");
			return;
		}
		if (Find(anchorName) is not { } anchor)
		{
			Log.Error("cant find paticle parent:" + FixSkillPrefix(anchorName));
			return;
		}

		var scale = scaleText.Length == 0 ? 1 : ParseNumber(scaleText);
		var loop = GetConig<bool>("particleLoop");
		if (GetConig<bool>("particleAttchToTarget"))
			Effects.Instance.AttachParticle(effectId, anchor, loop, scale, GetConig<bool>("isReplacedParticle"), true);
		else
			Effects.Instance.Play(effectId, anchor.Position, scale, null, loop);
	}

	public override void Revert()
	{
		if (!IsOver)
			return;
		IsOver = false;
		if (!FrameManager.Instance.FastPlay)
			Effects.Instance.Stop(effectId);
		effectId = EffectID.None;
	}
}
