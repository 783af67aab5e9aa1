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
	public void OnInit() => onInit?.Call();

	/// <summary>It is about to be taken off; its script hears nothing more.</summary>
	public void OnRelease()
	{
		onRelease?.Call();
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

	public virtual void OnSwitchView(string lastView, string nextView) => onSwitchView?.Call(lastView, nextView);

	public virtual void OnMatchStart() => onMatchStart?.Call();

	public virtual void OnMatchEnd() => onMatchEnd?.Call();

	/// <summary>The script sees the message's code only.</summary>
	public virtual void ReciveMessage(IMessage message) => receiveMessage?.Call((int)message.OpCode());
}
