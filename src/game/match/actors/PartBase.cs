using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A worn thing that a script moves. The script may define what happens when it is put on and taken off, at a match's start and end, with each message and each new screen.</summary>
public class PartBase : LuaBehaviour
{
	/// <summary>Effects that the pieces of one costume share, for me and for my opponent.</summary>
	public static readonly KnightEffectWraper s_knight_my = new(), s_knight_opp = new();

	readonly Dictionary<EffectID, Particles> playingEffects = [];
	string lastViewId = "";
	LuaFunction? onInit, onRelease, onSwitchView, onMatchStart, onMatchEnd, receiveMessage;

	/// <summary>Who put it on; for the script's use.</summary>
	[NoCopy]
	public BuildAvatarCharacter? builder { get; set; }

	/// <summary>Only scripts that came with the game run, never downloaded ones.</summary>
	protected override string GetFilePath()
	{
		if (filePath.Length == 0)
			return "";
		var path = "Lua/Part/" + filePath;
		if (Assets.File(path, ".lua", ".txt") is { } file && file.StartsWith(Assets.Root, StringComparison.Ordinal))
			return path;
		Log.Warn($"No script \"{path}\" came with the game");
		return "";
	}

	protected override void OnCreated()
	{
		EquipManager.Instance.parts.Add(this);
		base.OnCreated();
		(onInit, onRelease, onSwitchView) = (Function("OnInit"), Function("OnRelease"), Function("OnSwitchView"));
		(onMatchStart, onMatchEnd, receiveMessage) = (Function("OnMatchStart"), Function("OnMatchEnd"), Function("ReceiveMessage"));
	}

	/// <summary>It has been put on.</summary>
	public void OnInit() => Run(onInit);

	/// <summary>Whether my avatar wears it, or it is the ball that I shoot.</summary>
	public bool IsMine => builder is { } wearer ? EntityGenerator.Instance.IsMine(wearer) : Player.GetShooter()?.IsOppPlayer() == false;

	/// <summary>Shows an effect at its wearer or, for a ball, at itself. Playing it again starts it anew.</summary>
	/// <param name="anchor">a node of the wearer; null for his feet</param>
	public Particles? Play(EffectID effect, string? anchor)
	{
		Stop(effect);
		var place = builder?.skeleton is not { } wearer ? Node : anchor == null ? wearer
			: wearer.FindChildRecursive(anchor) ?? throw new ArgumentException($"no \"{anchor}\" on the figure");
		return Effects.Instance.AttachMulti(effect, place) is { } playing ? playingEffects[effect] = playing : null;
	}

	public void Stop(EffectID effect)
	{
		if (playingEffects.Remove(effect, out var playing))
			Effects.Instance.StopPartMulti(playing);
	}

	// A script's fault must not keep a player from being dressed.
	void Run(LuaFunction? function, params object[] arguments)
	{
		try
		{
			function?.Call(arguments);
		}
		catch (InvalidDataException e)
		{
			Log.Error($"Script {filePath}: {e.Message}");
		}
	}

	/// <summary>It is about to be taken off; its script hears nothing more.</summary>
	public void OnRelease()
	{
		Run(onRelease);
		foreach (var effect in playingEffects.Keys.ToArray())
			Stop(effect);
		EquipManager.Instance.parts.Remove(this);
		foreach (var function in new[] { onInit, onRelease, onSwitchView, onMatchStart, onMatchEnd, receiveMessage })
			function?.Dispose();
		onInit = onRelease = onSwitchView = onMatchStart = onMatchEnd = receiveMessage = null;
	}

	protected override void OnUpdate()
	{
		var view = ViewManager.Instance.CurrentViewID;
		if (view != lastViewId)
			OnSwitchView(lastViewId, view);
		lastViewId = view;
		base.OnUpdate();
	}

	protected override void OnDestroyed()
	{
		EquipManager.Instance.parts.Remove(this);
		base.OnDestroyed();
	}

	public virtual void OnSwitchView(string lastView, string nextView) => Run(onSwitchView, lastView, nextView);

	public virtual void OnMatchStart() => Run(onMatchStart);

	public virtual void OnMatchEnd() => Run(onMatchEnd);

	/// <summary>The script sees the message's code only.</summary>
	public virtual void ReciveMessage(IMessage message)
	{
		if (receiveMessage != null)
			Run(receiveMessage, (int)message.OpCode());
	}
}
