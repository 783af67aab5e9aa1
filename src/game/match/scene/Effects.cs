using System.Collections;
using System.Numerics;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Shows effects, one instance for each id: playing it again restarts it at the new place. Only a few ids can be seen several
/// times at once; those are lent out and given back.
/// </summary>
public sealed class Effects : Singleton<Effects>
{
	public const string k_effect_dir = "Effects";

	/// <summary>A scale that leaves the effect as its file has it.</summary>
	const float KeepScale = 999;

	static readonly EffectID[] multiEffectSameTime = [EffectID.Cloud, EffectID.Knight_Hat, EffectID.Knight_Ground, EffectID.Knight_Cloth];

	readonly Dictionary<EffectID, Particles> allEffects = [];
	readonly Dictionary<EffectID, List<Particles>> allEffectsNew = [];
	Node? parent;

	Node Root => parent.Live() ?? (parent = Node.Create("Effects"));

	/// <summary>A routine that reads every effect while the game loads, a few in each frame. A weak machine reads each one when it is first seen.</summary>
	public IEnumerator Initial()
	{
		if (Application.HardwareQuality() == HardwareQuality.Low)
			yield break;
		const int AFrame = 10;
		var read = 0;
		foreach (var id in Enum.GetValues<EffectID>())
			if (!multiEffectSameTime.Contains(id) && Assets.Exists($"{k_effect_dir}/{id}") && GetParticleSystem(id) != null && ++read % AFrame == 0)
				yield return null;
	}

	/// <returns>True when there is no such effect.</returns>
	public bool LoadEffect(EffectID id)
	{
		// Large clouds over most of the picture, for many seconds.
		const int LeastSmoke = 10;
		if (CreateEffect(id, false) is not { } effect)
			return true;
		if (id == EffectID.Effect_NinjaSmokeShell && Application.HardwareQuality() == HardwareQuality.Low)
			effect.MaxCount = LeastSmoke;
		allEffects[id] = effect;
		return false;
	}

	/// <summary>A hidden copy; null when there is no such effect.</summary>
	public Particles? CreateEffect(EffectID id, bool multi)
	{
		if (id is EffectID.None or EffectID.EffectMax || Assets.Load<Node>($"{k_effect_dir}/{id}") is not { } template)
			return null;
		var node = template.Copy(Root);
		node.Active = false;
		node.Name = id.ToString();
		if (multi)
			node.Add<Effect>();
		return node.GetBelow<Particles>();
	}

	public Particles? GetParticleSystem(EffectID id)
	{
		if (allEffects.GetValueOrDefault(id).Live() is { } known)
			return known;
		allEffects.Remove(id);
		return LoadEffect(id) ? null : allEffects[id];
	}

	/// <param name="scale">999 leaves it as it is</param>
	public Particles? Play(EffectID id, Vector3 position, float scale = 1, Quaternion? rotation = null, bool loop = false) =>
		Play(id, position, scale == KeepScale ? null : new Vector3(scale), rotation, loop);

	Particles? Play(EffectID id, Vector3 position, Vector3? scale, Quaternion? rotation, bool loop)
	{
		if (GetParticleSystem(id) is not { } effect)
			return null;
		// The sparks of the last time may still be in the air.
		if (!loop)
			effect.Detach();
		effect.Node.SetPose(position, rotation ?? Quaternion.Identity);
		if (scale is { } size)
			effect.Node.LocalScale = size;
		// Else it would flash where it was seen last.
		effect.Node.SkipInterpolation();
		Start(effect, loop);
		return effect;
	}

	static void Start(Particles effect, bool loop)
	{
		effect.Node.Active = true;
		effect.Emitting = true;
		effect.PlaybackSpeed = 1;
		effect.Loop = loop;
		effect.Play();
	}

	/// <summary>Shows it at a thing and lets it go along.</summary>
	/// <param name="needReplace">hides what was shown there before</param>
	public Particles? AttachParticle(EffectID id, Node target, bool loop = true, float particleZoom = KeepScale, bool needReplace = false, bool autoPlay = true)
	{
		if (GetParticleSystem(id) is not { } effect)
			return null;
		if (needReplace)
			foreach (var other in target.AllBelow<Particles>())
				if (Enum.TryParse<EffectID>(other.Node.Name, out _))
					other.Node.Active = false;
		var node = effect.Node;
		node.SetParent(target, keepWorldPose: false);
		node.LocalPosition = Vector3.Zero;
		node.LocalRotation = Quaternion.Identity;
		if (particleZoom != KeepScale)
			node.LocalScale = new(particleZoom);
		node.Active = true;
		effect.Loop = loop;
		if (autoPlay)
			Start(effect, loop);
		return effect;
	}

	/// <summary>A copy of its own that plays among the widgets, and goes with this one. Null when there is no such effect.</summary>
	public static Node? OnWidget(EffectID id, Node widget, float scale = 1)
	{
		var effect = Assets.Spawn($"{k_effect_dir}/{id}", widget);
		effect?.LocalScale = new(scale * Canvas.UnitsPerWorld);
		return effect;
	}

	public void Stop(EffectID id)
	{
		if (!allEffects.TryGetValue(id, out var effect))
			return;
		if (effect.Gone)
		{
			allEffects.Remove(id);
			return;
		}
		Hide(effect);
	}

	/// <summary>Lets it blow away within a moment.</summary>
	public void Disperse(EffectID id)
	{
		const int Hurry = 6;
		if (allEffects.GetValueOrDefault(id).Live() is not { } effect)
			return;
		effect.Stop(clear: false);
		effect.PlaybackSpeed = Hurry;
	}

	void Hide(Particles effect)
	{
		effect.Stop();
		effect.Node.Active = false;
		effect.Node.SetParent(Root, keepWorldPose: false);
	}

	/// <summary>Lends out an instance of an effect that can be seen several times at once.</summary>
	public Particles? GetNoUsedPart(EffectID id)
	{
		if (!allEffectsNew.TryGetValue(id, out var all))
			allEffectsNew[id] = all = [];
		all.RemoveAll(static p => p.Gone);
		var free = all.Find(static p => p.Get<Effect>() is { used: false });
		if (free == null)
		{
			if (CreateEffect(id, true) is not { } made)
				return null;
			all.Add(free = made);
		}
		free.Get<Effect>()!.used = true;
		return free;
	}

	public Particles? PlayMulti(EffectID id, Vector3 position)
	{
		if (GetNoUsedPart(id) is not { } effect)
			return null;
		effect.Node.Active = true;
		effect.Node.Position = position;
		return effect;
	}

	public Particles? AttachMulti(EffectID id, Node target)
	{
		if (PlayMulti(id, Vector3.Zero) is not { } effect)
			return null;
		effect.Node.SetParent(target, keepWorldPose: false);
		effect.Node.LocalPosition = Vector3.Zero;
		effect.Node.LocalRotation = Quaternion.Identity;
		return effect;
	}

	/// <summary>Takes back what was lent out.</summary>
	public void StopPartMulti(Particles? part)
	{
		if (part.Live() is not { } effect)
			return;
		if (effect.Get<Effect>() is not { } mark)
		{
			Log.Error($"part: {effect.Node.Name} no contain Effect component");
			return;
		}
		mark.used = false;
		Hide(effect);
	}
}
