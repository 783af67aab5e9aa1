using Engine;

namespace ZT4.Client;

/// <summary>Steps an animation by the same stretch in every rendered frame, however long the frame was.</summary>
public sealed class AnimationPlayEx : Component
{
	const float Step = 1 / 30f;

	Animator? animator;
	float time;
	bool playing;

	/// <summary>Seconds.</summary>
	public float animTime { get; set; }

	/// <summary>The animator's state.</summary>
	public string animHash { get; set; } = "";

	public bool playOnStart { get; set; } = true;

	protected override void OnCreated()
	{
		animator = Get<Animator>();
		if (animator != null)
			animator.Enabled = false;
	}

	protected override void OnStarted()
	{
		if (playOnStart)
			Play();
	}

	public void Play()
	{
		Stop();
		playing = true;
		time = 0;
		animator?.Play(animHash);
		animator?.Update(0);
	}

	/// <summary>Jumps to the end.</summary>
	public void Stop()
	{
		if (!playing)
			return;
		playing = false;
		animator?.Play(animHash, 1);
	}

	protected override void OnDisabled() => Stop();

	protected override void OnUpdate()
	{
		if (!playing)
			return;
		animator?.Update(Step);
		time += Step;
		if (time > animTime)
			Stop();
	}
}
