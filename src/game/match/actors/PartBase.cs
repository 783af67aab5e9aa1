using Engine;

namespace ZT4.Client;

/// <summary>A part of a worn thing that moves by a script of its own.</summary>
public class PartBase : Component
{
	/// <summary>Who put it on; for the script's use.</summary>
	[NoCopy]
	public BuildAvatarCharacter? builder { get; set; }

	/// <summary>It has been put on.</summary>
	public virtual void OnInit()
	{
	}

	/// <summary>It is about to be taken off.</summary>
	public virtual void OnRelease()
	{
	}
}
