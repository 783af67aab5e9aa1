using System.Numerics;
using Common;

namespace Engine;

/// <summary>
/// Plays clips on the bones below its node. It never moves by itself: the game steps it, and a step of 0 applies the pose
/// at once. Callbacks run inside the step that reaches them, in a loop on every pass.
/// </summary>
public sealed class Animator : Component
{
	/// <summary>What a missing clip counts as, so that nobody waits for it for ever.</summary>
	public const float MissingLength = 0.5f;

	sealed class Slot
	{
		public string State = "";
		public Clip? Clip;
		public float Time;
		public Node?[] Bones = [];
		public float Length => Clip?.Length ?? MissingLength;
	}

	sealed record Event(string State, float Time, Action Call, bool Once);

	readonly Dictionary<string, Clip?> clips = [];
	readonly List<Event> events = [];
	Dictionary<string, Node>? bones;
	Dictionary<Node, (Vector3 Position, Quaternion Rotation, Vector3 Scale)>? rest;
	Slot? now, before;
	float fade, fadeLength;

	/// <summary>Folder of the clips: a state without a clip of its own is looked for there by its name.</summary>
	public string Folder { get; set; } = "";

	public float Speed { get; set; } = 1;

	/// <summary>Name of the state that plays; empty before the first.</summary>
	public string State => now?.State ?? "";

	/// <summary>Seconds of the present state's clip, right from the moment that it starts.</summary>
	public float Length => now?.Length ?? 0;

	/// <summary>How often the clip has gone by; the fraction is the place in it.</summary>
	[NoCopy]
	public float NormalizedTime
	{
		get => now == null ? 0 : now.Time / now.Length;
		set
		{
			if (now != null)
				now.Time = value * now.Length;
		}
	}

	public void SetClip(string state, Clip? clip) => clips[state] = clip;

	public Clip? GetClip(string state)
	{
		if (clips.TryGetValue(state, out var clip))
			return clip;
		clip = Folder.Length > 0 ? Assets.Load<Clip>($"{Folder}/{state}") : null;
		if (clip == null)
			Log.Warn($"No clip for the state \"{state}\" in {Folder}");
		return clips[state] = clip;
	}

	public void Play(string state, float normalizedTime = 0)
	{
		before = null;
		now = Start(state, normalizedTime);
	}

	/// <param name="duration">share of the new clip that the change takes</param>
	public void CrossFade(string state, float duration, float normalizedTime = 0)
	{
		before = now;
		now = Start(state, normalizedTime);
		fade = 0;
		fadeLength = duration * now.Length;
		if (fadeLength <= 0)
			before = null;
	}

	Slot Start(string state, float normalizedTime)
	{
		var clip = GetClip(state);
		var slot = new Slot { State = state, Clip = clip };
		slot.Time = normalizedTime * slot.Length;
		slot.Bones = clip == null ? [] : [.. clip.Tracks.Select(t => Bones.GetValueOrDefault(t.Node))];
		return slot;
	}

	Dictionary<string, Node> Bones
	{
		get
		{
			if (bones != null)
				return bones;
			bones = [];
			rest = [];
			foreach (var node in Node.Tree())
				if (bones.TryAdd(node.Name, node))
					rest[node] = (node.LocalPosition, node.LocalRotation, node.LocalScale);
			return bones;
		}
	}

	/// <summary>Bones were added or renamed: look for them anew.</summary>
	public void Rebind() => bones = null;

	/// <summary>Calls back when the state reaches a second of its clip.</summary>
	public void AddEvent(string state, float seconds, Action call, bool once = false) => events.Add(new(state, seconds, call, once));

	public void RemoveEvent(Action call) => events.RemoveAll(e => e.Call == call);

	public void ClearEvents(string? state = null) => events.RemoveAll(e => state == null || e.State == state);

	public void Update(float seconds)
	{
		if (now == null)
			return;

		var from = now.Time;
		now.Time += seconds * Speed;
		if (before != null)
		{
			before.Time += seconds * Speed;
			fade += seconds;
			if (fade >= fadeLength)
				before = null;
		}
		Pose();
		if (seconds != 0 && events.Count > 0)
			Fire(now, from, now.Time);
	}

	void Fire(Slot slot, float from, float to)
	{
		foreach (var due in events.ToArray())
		{
			if (due.State != slot.State)
				continue;
			// A clip that loops reaches the time once a pass; 0 counts as reached by the first step.
			var first = slot.Clip is { Loop: true } ? MathF.Floor(from / slot.Length) : 0;
			for (var pass = first; ; pass++)
			{
				var at = due.Time + pass * slot.Length;
				if (at > to)
					break;
				if (at > from || at == 0 && from == 0)
				{
					if (due.Once)
						events.Remove(due);
					due.Call();
					if (now != slot)
						return;
				}
				if (slot.Clip is not { Loop: true } || due.Once)
					break;
			}
		}
	}

	void Pose()
	{
		_ = Bones;
		foreach (var (node, pose) in rest!)
			if (Moves(node))
				node.SetLocalPose(pose.Position, pose.Rotation, pose.Scale);
		if (before != null)
			Apply(before, 1);
		Apply(now!, before == null ? 1 : Math.Clamp(fade / fadeLength, 0, 1));
	}

	bool Moves(Node node) => !node.Gone && (Array.IndexOf(now!.Bones, node) >= 0 || before != null && Array.IndexOf(before.Bones, node) >= 0);

	static void Apply(Slot slot, float weight)
	{
		if (slot.Clip is not { } clip)
			return;

		var time = clip.Loop && clip.Length > 0 ? slot.Time - MathF.Floor(slot.Time / clip.Length) * clip.Length : Math.Clamp(slot.Time, 0, clip.Length);
		for (var i = 0; i < clip.Tracks.Length; i++)
		{
			if (slot.Bones[i] is not { Gone: false } bone)
				continue;
			var track = clip.Tracks[i];
			var times = track.Times;
			var key = Array.BinarySearch(times, time);
			if (key < 0)
				key = ~key - 1;
			key = Math.Clamp(key, 0, Math.Max(0, times.Length - 2));
			var next = Math.Min(key + 1, times.Length - 1);
			var part = next == key ? 0 : Math.Clamp((time - times[key]) / (times[next] - times[key]), 0, 1);
			var v = track.Values;
			if (track.Kind == TrackKind.Rotation)
			{
				var q = Quaternion.Slerp(new(v[key * 4], v[key * 4 + 1], v[key * 4 + 2], v[key * 4 + 3]), new(v[next * 4], v[next * 4 + 1], v[next * 4 + 2], v[next * 4 + 3]), part);
				bone.LocalRotation = weight >= 1 ? q : Quaternion.Slerp(bone.LocalRotation, q, weight);
				continue;
			}
			var at = Vector3.Lerp(new(v[key * 3], v[key * 3 + 1], v[key * 3 + 2]), new(v[next * 3], v[next * 3 + 1], v[next * 3 + 2]), part);
			if (track.Kind == TrackKind.Position)
				bone.LocalPosition = Vector3.Lerp(bone.LocalPosition, at, weight);
			else
				bone.LocalScale = Vector3.Lerp(bone.LocalScale, at, weight);
		}
	}
}
