using System.Collections;
using System.Numerics;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Plays visual effects. Most effects have a single instance, which is restarted at the new position. A few can be visible several times at
/// once; these use a pool of instances.
/// </summary>
public sealed class Effects : Singleton<Effects>
{
	public const string k_effect_dir = "Effects";

	/// <summary>If this value is passed as the scale of a visual effect, the effect keeps its current size.</summary>
	const float KeepScale = 999;

	static readonly EffectID[] multiEffectSameTime = [EffectID.Cloud, EffectID.Knight_Hat, EffectID.Knight_Ground, EffectID.Knight_Cloth];

	readonly Dictionary<EffectID, Particles> allEffects = [];
	readonly Dictionary<EffectID, List<Particles>> effectPools = [];
	Node? parent;

	Node Root => parent.Live() ?? (parent = Node.Create("Effects"));

	/// <summary>
	/// A coroutine that loads all visual effects in advance, a few in each frame. Slow machines load each effect when it is first played
	/// instead.
	/// </summary>
	public IEnumerator Initial()
	{
		if (Application.HardwareQuality() == HardwareQuality.Low)
			yield break;
		const int EffectsPerFrame = 10;
		var loadedCount = 0;
		foreach (var id in Enum.GetValues<EffectID>())
			if (!multiEffectSameTime.Contains(id) && Assets.Exists($"{k_effect_dir}/{id}") && GetParticleSystem(id) != null
				&& ++loadedCount % EffectsPerFrame == 0)
				yield return null;
	}

	/// <returns>True if the effect doesn't exist</returns>
	public bool LoadEffect(EffectID id)
	{
		// The maximum number of smoke particles on slow machines. The smoke covers most of the screen, so more would be too slow.
		const int MaxSmokeParticles = 10;
		if (CreateEffect(id, false) is not { } effect)
			return true;
		if (id == EffectID.Effect_NinjaSmokeShell && Application.HardwareQuality() == HardwareQuality.Low)
			effect.MaxCount = MaxSmokeParticles;
		allEffects[id] = effect;
		return false;
	}

	/// <summary>Creates a hidden instance of a visual effect. Returns null if the effect doesn't exist.</summary>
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
		if (allEffects.GetValueOrDefault(id).Live() is { } existing)
			return existing;
		allEffects.Remove(id);
		return LoadEffect(id) ? null : allEffects[id];
	}

	/// <param name="scale">The scale of the effect. The special value 999 keeps the effect's current size</param>
	public Particles? Play(EffectID id, Vector3 position, float scale = 1, Quaternion? rotation = null, bool loop = false) =>
		Play(id, position, scale == KeepScale ? null : new Vector3(scale), rotation, loop);

	Particles? Play(EffectID id, Vector3 position, Vector3? scale, Quaternion? rotation, bool loop)
	{
		if (GetParticleSystem(id) is not { } effect)
			return null;
		// Particles from the previous use may still be visible. Let them finish at the old position.
		if (!loop)
			effect.Detach();
		effect.Node.SetPose(position, rotation ?? Quaternion.Identity);
		if (scale is { } size)
			effect.Node.LocalScale = size;
		// Don't interpolate this movement, otherwise the effect would be visible at its old position for a moment.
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

	/// <summary>Plays an effect that moves with an object.</summary>
	/// <param name="needReplace">Whether to hide the other effects on the object</param>
	public Particles? AttachParticle(EffectID id, Node target, bool loop = true, float particleZoom = KeepScale,
		bool needReplace = false, bool autoPlay = true)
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

	/// <summary>Adds an effect to a widget. It is destroyed together with the widget. Returns null if the effect doesn't exist.</summary>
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

	/// <summary>Stops an effect and lets its remaining particles disappear quickly.</summary>
	public void Disperse(EffectID id)
	{
		const int DisperseSpeed = 6;
		if (allEffects.GetValueOrDefault(id).Live() is not { } effect)
			return;
		effect.Stop(clear: false);
		effect.PlaybackSpeed = DisperseSpeed;
	}

	void Hide(Particles effect)
	{
		effect.Stop();
		effect.Node.Active = false;
		effect.Node.SetParent(Root, keepWorldPose: false);
	}

	/// <summary>
	/// Takes an unused instance of a visual effect from its pool, or creates one if all are in use. Give it back with <see
	/// cref="StopPartMulti"/>. Returns null if the effect doesn't exist.
	/// </summary>
	public Particles? GetNoUsedPart(EffectID id)
	{
		if (!effectPools.TryGetValue(id, out var pool))
			effectPools[id] = pool = [];
		pool.RemoveAll(static p => p.Gone);
		var unused = pool.Find(static p => p.Get<Effect>() is { used: false });
		if (unused == null)
		{
			if (CreateEffect(id, true) is not { } created)
				return null;
			pool.Add(unused = created);
		}
		unused.Get<Effect>()!.used = true;
		return unused;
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

	/// <summary>Stops an effect and returns it to its pool.</summary>
	public void StopPartMulti(Particles? part)
	{
		if (part.Live() is not { } effect)
			return;
		if (effect.Get<Effect>() is not { } usage)
		{
			Log.Error($"part: {effect.Node.Name} no contain Effect component");
			return;
		}
		usage.used = false;
		Hide(effect);
	}
}
