using System.Numerics;
using Base;

namespace Engine;

/// <summary>Plays animation clips on the bones below its node. The game has to call <see cref="Update"/> in each frame.</summary>
public sealed class Animator : Component
{
	/// <summary>
	/// The assumed length of a missing animation clip, in seconds. Code that waits for the end of the clip continues after this time.
	/// </summary>
	public const float MissingLength = 0.5f;

	/// <summary>A bone and its pose in the model file.</summary>
	sealed class Bone(Node node)
	{
		public readonly Node Node = node;
		public readonly Vector3 Position = node.LocalPosition, Scale = node.LocalScale;
		public readonly Quaternion Rotation = node.LocalRotation;

		/// <summary>Whether any clip animates the scale of this bone. If not, the game can set the scale itself.</summary>
		public bool Scaled;

		/// <summary>The bone's pose at the moment when a new cross-fade interrupted the previous one.</summary>
		public (Vector3 Position, Quaternion Rotation, Vector3 Scale) Held;
	}

	/// <summary>
	/// Connects an animation clip to the bones of a model. Bones lists the bone that each track of the clip moves, or null if the model lacks
	/// it. Rest lists the same bones without duplicates, together with their rest poses.
	/// </summary>
	sealed record Binding(Node?[] Bones, Bone[] Rest);

	sealed class Slot
	{
		public string State = "";
		public Clip? Clip;
		public float Time;
		public Binding? Binding;
		public float Length => Clip?.Length ?? MissingLength;
	}

	sealed record Event(string State, float Time, Action Call, bool Once);

	readonly Dictionary<string, Clip?> clips = [];
	readonly List<Event> events = [];
	readonly Dictionary<Clip, Binding> bindings = new(ReferenceEqualityComparer.Instance);
	Dictionary<string, Bone>? bones;
	List<(Event Event, float After)>? due = [];
	Slot current = new(), before = new();
	bool fading, fromHeld;
	float fade, fadeLength;
	int starts;

	/// <summary>
	/// The folder that contains the animation clips. Each animation state plays the clip of the same name, unless SetClip has assigned
	/// another.
	/// </summary>
	public string Folder { get; set; } = "";

	public float Speed { get; set; } = 1;

	/// <summary>The name of the current animation state, or an empty string if no animation has started.</summary>
	public string State => current.State;

	/// <summary>The length of the current animation clip, in seconds.</summary>
	public float Length => starts == 0 ? 0 : current.Length;

	/// <summary>
	/// The playback position, where 1 is the end of the clip. For looped clips, the value continues to increase: 2.5 is the middle of the
	/// third loop.
	/// </summary>
	[NoCopy]
	public float NormalizedTime
	{
		get => current.Time / current.Length;
		set
		{
			if (starts > 0)
				current.Time = value * current.Length;
		}
	}

	public void SetClip(string state, Clip? clip) => clips[state] = clip;

	public Clip? GetClip(string state)
	{
		if (clips.TryGetValue(state, out var clip))
			return clip;
		clip = Folder.Length > 0 ? Assets.TryLoad<Clip>($"{Folder}/{state}") : null;
		if (clip == null)
			Log.Warn($"No clip for the state \"{state}\" in {Folder}");
		return clips[state] = clip;
	}

	public bool HasClip(string state) => clips.GetValueOrDefault(state) != null;

	public void Play(string state, float normalizedTime = 0)
	{
		fading = false;
		Start(state, normalizedTime);
	}

	/// <summary>Blends to another animation. The previous animation continues during the blend.</summary>
	/// <param name="duration">The duration of the blend, as a fraction of the new clip's length</param>
	public void CrossFade(string state, float duration, float normalizedTime = 0)
	{
		// If this interrupts another cross-fade, start from the current pose, which is a mix of two clips.
		fromHeld = fading && fade > 0 && bones != null;
		if (fromHeld)
			foreach (var bone in bones!.Values)
				bone.Held = (bone.Node.LocalPosition, bone.Node.LocalRotation, bone.Node.LocalScale);
		fading = starts > 0;
		(current, before) = (before, current);
		Start(state, normalizedTime);
		fade = 0;
		fadeLength = duration * current.Length;
		fading &= fadeLength > 0;
	}

	void Start(string state, float normalizedTime)
	{
		starts++;
		(current.State, current.Clip) = (state, GetClip(state));
		current.Time = normalizedTime * current.Length;
		current.Binding = current.Clip == null ? null : Bind(current.Clip);
	}

	Binding Bind(Clip clip)
	{
		if (bindings.TryGetValue(clip, out var known))
			return known;
		if (bones == null)
		{
			bones = [];
			foreach (var node in Node.Tree())
				bones.TryAdd(node.Name, new(node));
		}
		foreach (var track in clip.Tracks)
			if (track.Kind == TrackKind.Scale && bones.TryGetValue(track.Node, out var bone))
				bone.Scaled = true;
		return bindings[clip] = new([.. clip.Tracks.Select(t => bones.GetValueOrDefault(t.Node)?.Node)],
			[.. clip.Tracks.Select(static t => t.Node).Distinct().Where(bones.ContainsKey).Select(n => bones[n])]);
	}

	/// <summary>Registers a callback that runs when an animation reaches a certain time, in seconds from its start.</summary>
	public void AddEvent(string state, float seconds, Action call, bool once = false) => events.Add(new(state, seconds, call, once));

	public void RemoveEvent(Action call) => events.RemoveAll(e => e.Call == call);

	public void Update(float seconds)
	{
		if (starts == 0)
			return;

		var from = current.Time;
		current.Time += seconds * Speed;
		if (fading)
		{
			before.Time += seconds * Speed;
			fade += seconds;
			fading = fade < fadeLength;
		}
		Pose();
		if (seconds != 0 && events.Count > 0)
			Fire(from, current.Time);
	}

	void Fire(float from, float to)
	{
		var (started, pass) = (starts, due ?? []);
		// A callback may update this animator again. Set the list of due events to null, so that the nested update creates its own list.
		due = null;
		foreach (var e in events)
			if (e.State == current.State)
				AddReached(e, from, to, pass);
		foreach (var (e, _) in pass)
			if (starts == started && (e.Once ? events.Remove(e) : events.Contains(e)))
				e.Call();
		pass.Clear();
		due = pass;
	}

	/// <summary>
	/// Adds an animation event to the list of due events, once for each time that the playback has passed the event in this update. The list
	/// is sorted by time.
	/// </summary>
	void AddReached(Event e, float from, float to, List<(Event Event, float After)> pass)
	{
		var (low, high, length) = (Math.Min(from, to), Math.Max(from, to), current.Clip is { Loop: true } clip ? clip.Length : 0);
		for (var round = length > 0 ? MathF.Floor(low / length) - (to < from ? 1 : 0) : 0; e.Time + round * length is var at && at <= high; round++)
		{
			if (at >= low && (at != from || at == 0 && to >= from))
			{
				var place = pass.Count;
				while (place > 0 && pass[place - 1].After > MathF.Abs(at - from))
					place--;
				pass.Insert(place, (e, MathF.Abs(at - from)));
			}
			if (length <= 0)
				break;
		}
	}

	void Pose()
	{
		ResetBones(current);
		if (fading && fromHeld)
			ApplyHeldPose(current);
		else if (fading)
		{
			ResetBones(before);
			Apply(before, 1);
		}
		Apply(current, fading ? Math.Clamp(fade / fadeLength, 0, 1) : 1);
	}

	// Resets the bones to the pose in the model file, because a clip may not animate all of their values.
	static void ResetBones(Slot slot)
	{
		if (slot.Binding != null)
			foreach (var bone in slot.Binding.Rest)
				if (!bone.Node.Gone)
					bone.Node.SetLocalPose(bone.Position, bone.Rotation, bone.Scaled ? bone.Scale : bone.Node.LocalScale);
	}

	static void ApplyHeldPose(Slot slot)
	{
		foreach (var bone in slot.Binding?.Rest ?? [])
			if (!bone.Node.Gone)
				bone.Node.SetLocalPose(bone.Held.Position, bone.Held.Rotation, bone.Scaled ? bone.Held.Scale : bone.Node.LocalScale);
	}

	static void Apply(Slot slot, float weight)
	{
		if (slot is not { Clip: { } clip, Binding: { } binding })
			return;

		var time = clip.Loop && clip.Length > 0
			? slot.Time - MathF.Floor(slot.Time / clip.Length) * clip.Length
			: Math.Clamp(slot.Time, 0, clip.Length);
		for (var i = 0; i < clip.Tracks.Length; i++)
		{
			if (binding.Bones[i] is not { Gone: false } bone)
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
				var q = Quaternion.Slerp(new(v[key * 4], v[key * 4 + 1], v[key * 4 + 2], v[key * 4 + 3]),
					new(v[next * 4], v[next * 4 + 1], v[next * 4 + 2], v[next * 4 + 3]), part);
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
