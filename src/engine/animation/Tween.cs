using System.Numerics;
using Base;

namespace Engine;

/// <summary>Changes a value gradually over time.</summary>
public sealed class Tween
{
	static readonly List<Tween> tweens = [];

	readonly float length;
	readonly Action<float> apply;
	readonly Node? owner;
	readonly List<Action> doneCallbacks = [];
	float time;
	int loopCount = 1;
	bool alternates, usesRealTime;
	Ease ease;

	static Tween() => World.Updated += Run;

	Tween(float seconds, Action<float> apply, Node? owner)
	{
		(length, this.apply, this.owner) = (seconds, apply, owner);
		tweens.Add(this);
	}

	public bool Over { get; private set; }

	/// <summary>
	/// Starts a tween: a gradual change over a number of seconds. If the node that owns the tween is destroyed, the tween stops.
	/// </summary>
	/// <param name="apply">
	/// Called in each frame with the progress from 0 to 1. With <see cref="Ease.Spring"/>, the progress briefly exceeds 1
	/// </param>
	public static Tween Run(float seconds, Action<float> apply, Node? owner = null) => new(seconds, apply, owner);

	public Tween With(Ease value)
	{
		ease = value;
		return this;
	}

	public Tween After(float delay)
	{
		time = -delay;
		return this;
	}

	/// <summary>Makes the tween use real time, so that it continues while the game is paused.</summary>
	public Tween InRealTime()
	{
		usesRealTime = true;
		return this;
	}

	/// <summary>Repeats the tween.</summary>
	/// <param name="times">How many times the tween runs in total, or -1 to repeat it forever</param>
	/// <param name="thereAndBack">Whether every second run goes backwards</param>
	public Tween Loop(int times = -1, bool thereAndBack = true)
	{
		(loopCount, alternates) = (times, thereAndBack);
		return this;
	}

	public Tween OnDone(Action action)
	{
		doneCallbacks.Add(action);
		return this;
	}

	/// <summary>Stops the tween.</summary>
	/// <param name="complete">Whether to apply the final value and call the completion callbacks</param>
	public void Kill(bool complete = false)
	{
		if (Over)
			return;
		Over = true;
		if (complete && owner is not { Gone: true })
			Finish();
	}

	void Finish()
	{
		apply(alternates && loopCount % 2 == 0 ? 0 : 1);
		foreach (var action in doneCallbacks)
			try
			{
				action();
			}
			catch (Exception e)
			{
				Report(e);
			}
	}

	void Report(Exception e) => Fault.Report(e, $"Tween of {owner?.Path ?? "the game"}");

	internal static void Clear() => tweens.Clear();

	static void Run()
	{
		// Tweens that are started by a callback run for the first time in the next frame.
		for (int i = 0, count = tweens.Count; i < count; i++)
		{
			var tween = tweens[i];
			if (tween.owner is { Gone: true })
				tween.Over = true;
			if (tween.Over)
				continue;
			try
			{
				tween.Step();
			}
			catch (Exception e)
			{
				tween.Over = true;
				tween.Report(e);
			}
		}
		tweens.RemoveAll(static t => t.Over);
	}

	void Step()
	{
		time += usesRealTime ? Clock.RealDelta : Clock.Delta;
		if (time < 0)
			return;
		var loop = length <= 0 ? 0 : (int)(time / length);
		if (length <= 0 || loopCount >= 0 && loop >= loopCount)
		{
			Over = true;
			Finish();
			return;
		}
		var t = time / length - loop;
		apply(ApplyEase(alternates && loop % 2 == 1 ? 1 - t : t, ease));
	}

	public static float ApplyEase(float t, Ease ease) => ease switch
	{
		Ease.Linear => t,
		Ease.In => t * t * t,
		Ease.InOut => t < 0.5f ? 4 * t * t * t : 1 - MathF.Pow(-2 * t + 2, 3) / 2,
		Ease.Spring => 1 + 2.70158f * MathF.Pow(t - 1, 3) + 1.70158f * MathF.Pow(t - 1, 2),
		_ => 1 - MathF.Pow(1 - t, 3),
	};

	/// <summary>Stops all tweens of a node without calling their completion callbacks.</summary>
	public static void KillAll(Node owner)
	{
		foreach (var tween in tweens)
			if (tween.owner == owner)
				tween.Over = true;
	}

	public static Tween Move(Node node, Vector3 to, float seconds)
	{
		var from = node.LocalPosition;
		return Run(seconds, t => node.LocalPosition = Vector3.Lerp(from, to, t), node);
	}

	public static Tween MoveWorld(Node node, Vector3 to, float seconds)
	{
		var from = node.Position;
		return Run(seconds, t => node.Position = Vector3.Lerp(from, to, t), node);
	}

	public static Tween MoveAnchored(Node node, Vector2 to, float seconds)
	{
		var rect = node.Rect!;
		var from = rect.AnchoredPosition;
		return Run(seconds, t => rect.AnchoredPosition = Vector2.Lerp(from, to, t), node);
	}

	public static Tween Scale(Node node, Vector3 to, float seconds)
	{
		var from = node.LocalScale;
		return Run(seconds, t => node.LocalScale = from + (to - from) * t, node);
	}

	public static Tween Value(float from, float to, float seconds, Action<float> set, Node? owner = null) =>
		Run(seconds, t => set(from + (to - from) * t), owner);

	public static Tween Colour(Graphic graphic, Colour to, float seconds)
	{
		var from = graphic.Colour;
		return Run(seconds, t => graphic.Colour = Engine.Colour.Lerp(from, to, t), graphic.Node);
	}

	public static Tween Fade(Graphic graphic, float to, float seconds) => Colour(graphic, graphic.Colour.WithAlpha(to), seconds);

	public static Tween Fade(CanvasGroup group, float to, float seconds) => Value(group.Alpha, to, seconds, a => group.Alpha = a, group.Node);
}
