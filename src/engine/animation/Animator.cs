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
		public bool IsScaled;

		/// <summary>The bone's pose at the moment when a new cross-fade interrupted the previous one.</summary>
		public (Vector3 Position, Quaternion Rotation, Vector3 Scale) HeldPose;
	}

	/// <summary>
	/// Connects an animation clip to the bones of a model. Bones lists the bone that each track of the clip moves, or null if the model lacks
	/// it. DistinctBones lists the same bones without duplicates, together with their rest poses.
	/// </summary>
	sealed record Binding(Node?[] Bones, Bone[] DistinctBones);

	sealed class Playback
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
	List<(Event Event, float After)>? dueEvents = [];
	Playback current = new(), previous = new();
	bool fading, fadesFromHeldPose;
	float fadeTime, fadeLength;
	int startCount;

	/// <summary>
	/// The folder that contains the animation clips. Each animation state plays the clip of the same name, unless SetClip has assigned
	/// another.
	/// </summary>
	public string Folder { get; set; } = "";

	public float Speed { get; set; } = 1;

	/// <summary>The name of the current animation state, or an empty string if no animation has started.</summary>
	public string State => current.State;

	/// <summary>The length of the current animation clip, in seconds.</summary>
	public float Length => startCount == 0 ? 0 : current.Length;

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
			if (startCount > 0)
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
		fadesFromHeldPose = fading && fadeTime > 0 && bones != null;
		if (fadesFromHeldPose)
			foreach (var bone in bones!.Values)
				bone.HeldPose = (bone.Node.LocalPosition, bone.Node.LocalRotation, bone.Node.LocalScale);
		fading = startCount > 0;
		(current, previous) = (previous, current);
		Start(state, normalizedTime);
		fadeTime = 0;
		fadeLength = duration * current.Length;
		fading &= fadeLength > 0;
	}

	void Start(string state, float normalizedTime)
	{
		startCount++;
		(current.State, current.Clip) = (state, GetClip(state));
		current.Time = normalizedTime * current.Length;
		current.Binding = current.Clip == null ? null : Bind(current.Clip);
	}

	Binding Bind(Clip clip)
	{
		if (bindings.TryGetValue(clip, out var binding))
			return binding;
		if (bones == null)
		{
			bones = [];
			foreach (var node in Node.Tree())
				bones.TryAdd(node.Name, new(node));
		}
		foreach (var track in clip.Tracks)
			if (track.Kind == TrackKind.Scale && bones.TryGetValue(track.Node, out var bone))
				bone.IsScaled = true;
		return bindings[clip] = new([.. clip.Tracks.Select(t => bones.GetValueOrDefault(t.Node)?.Node)],
			[.. clip.Tracks.Select(static t => t.Node).Distinct().Where(bones.ContainsKey).Select(n => bones[n])]);
	}

	/// <summary>Registers a callback that runs when an animation reaches a certain time, in seconds from its start.</summary>
	public void AddEvent(string state, float seconds, Action call, bool once = false) => events.Add(new(state, seconds, call, once));

	public void RemoveEvent(Action call) => events.RemoveAll(e => e.Call == call);

	public void Update(float seconds)
	{
		if (startCount == 0)
			return;

		var from = current.Time;
		current.Time += seconds * Speed;
		if (fading)
		{
			previous.Time += seconds * Speed;
			fadeTime += seconds;
			fading = fadeTime < fadeLength;
		}
		Pose();
		if (seconds != 0 && events.Count > 0)
			Fire(from, current.Time);
	}

	void Fire(float from, float to)
	{
		var (startCountBefore, reachedEvents) = (startCount, dueEvents ?? []);
		// A callback may update this animator again. Set the list of due events to null, so that the nested update creates its own list.
		dueEvents = null;
		foreach (var e in events)
			if (e.State == current.State)
				AddReached(e, from, to, reachedEvents);
		foreach (var (e, _) in reachedEvents)
			if (startCount == startCountBefore && (e.Once ? events.Remove(e) : events.Contains(e)))
				e.Call();
		reachedEvents.Clear();
		dueEvents = reachedEvents;
	}

	/// <summary>
	/// Adds an animation event to the list of due events, once for each time that the playback has passed the event in this update. The list
	/// is sorted by time.
	/// </summary>
	void AddReached(Event e, float from, float to, List<(Event Event, float After)> reachedEvents)
	{
		var (low, high, length) = (Math.Min(from, to), Math.Max(from, to), current.Clip is { Loop: true } clip ? clip.Length : 0);
		var firstLoop = length > 0 ? MathF.Floor(low / length) - (to < from ? 1 : 0) : 0;
		for (var loop = firstLoop; e.Time + loop * length is var eventTime && eventTime <= high; loop++)
		{
			if (eventTime >= low && (eventTime != from || eventTime == 0 && to >= from))
			{
				var index = reachedEvents.Count;
				while (index > 0 && reachedEvents[index - 1].After > MathF.Abs(eventTime - from))
					index--;
				reachedEvents.Insert(index, (e, MathF.Abs(eventTime - from)));
			}
			if (length <= 0)
				break;
		}
	}

	void Pose()
	{
		ResetBones(current);
		if (fading && fadesFromHeldPose)
			ApplyHeldPose(current);
		else if (fading)
		{
			ResetBones(previous);
			Apply(previous, 1);
		}
		Apply(current, fading ? Math.Clamp(fadeTime / fadeLength, 0, 1) : 1);
	}

	// Resets the bones to the pose in the model file, because a clip may not animate all of their values.
	static void ResetBones(Playback playback)
	{
		if (playback.Binding != null)
			foreach (var bone in playback.Binding.DistinctBones)
				if (!bone.Node.Gone)
					bone.Node.SetLocalPose(bone.Position, bone.Rotation, bone.IsScaled ? bone.Scale : bone.Node.LocalScale);
	}

	static void ApplyHeldPose(Playback playback)
	{
		foreach (var bone in playback.Binding?.DistinctBones ?? [])
			if (!bone.Node.Gone)
				bone.Node.SetLocalPose(bone.HeldPose.Position, bone.HeldPose.Rotation,
					bone.IsScaled ? bone.HeldPose.Scale : bone.Node.LocalScale);
	}

	static void Apply(Playback playback, float weight)
	{
		if (playback is not { Clip: { } clip, Binding: { } binding })
			return;

		var time = clip.Loop && clip.Length > 0
			? playback.Time - MathF.Floor(playback.Time / clip.Length) * clip.Length
			: Math.Clamp(playback.Time, 0, clip.Length);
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
			var progress = next == key ? 0 : Math.Clamp((time - times[key]) / (times[next] - times[key]), 0, 1);
			var v = track.Values;
			if (track.Kind == TrackKind.Rotation)
			{
				var q = Quaternion.Slerp(new(v[key * 4], v[key * 4 + 1], v[key * 4 + 2], v[key * 4 + 3]),
					new(v[next * 4], v[next * 4 + 1], v[next * 4 + 2], v[next * 4 + 3]), progress);
				bone.LocalRotation = weight >= 1 ? q : Quaternion.Slerp(bone.LocalRotation, q, weight);
				continue;
			}
			var value = Vector3.Lerp(new(v[key * 3], v[key * 3 + 1], v[key * 3 + 2]),
				new(v[next * 3], v[next * 3 + 1], v[next * 3 + 2]), progress);
			if (track.Kind == TrackKind.Position)
				bone.LocalPosition = Vector3.Lerp(bone.LocalPosition, value, weight);
			else
				bone.LocalScale = Vector3.Lerp(bone.LocalScale, value, weight);
		}
	}
}
