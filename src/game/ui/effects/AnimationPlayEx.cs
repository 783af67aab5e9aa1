using Engine;

namespace ZT4.Client;

/// <summary>Plays an animation with a fixed time step per rendered frame, regardless of the frame rate.</summary>
public sealed class AnimationPlayEx : Component
{
	const float Step = 1 / 30f;

	Animator? animator;
	float time;
	bool playing;

	/// <summary>The duration of the animation, in seconds.</summary>
	public float animTime { get; set; }

	/// <summary>The name of the animator's state.</summary>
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

	/// <summary>Stops the animation at its last frame.</summary>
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
