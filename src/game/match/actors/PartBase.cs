using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>An item of clothing or a ball that has its own Lua script, for example to play an effect when a match starts.</summary>
public class PartBase : LuaBehaviour
{
	/// <summary>
	/// The visual effects of the local player's costume, shared by the scripts of its pieces, such as the helmet and the armour.
	/// </summary>
	public static readonly KnightEffectWraper s_knight_my = new();

	/// <summary>
	/// The visual effects of the opponent's costume, shared by the scripts of its pieces, such as the helmet and the armour.
	/// </summary>
	public static readonly KnightEffectWraper s_knight_opp = new();

	readonly Dictionary<EffectID, Particles> playingEffects = [];
	string lastViewId = "";
	LuaFunction? onInit, onRelease, onSwitchView, onMatchStart, onMatchEnd, receiveMessage;

	/// <summary>The character that wears this item.</summary>
	[NoCopy]
	public BuildAvatarCharacter? builder { get; set; }

	/// <summary>
	/// Returns the path of the item's script. It must have been installed with the game, because downloaded scripts aren't allowed.
	/// </summary>
	protected override string GetFilePath()
	{
		if (filePath.Length == 0)
			return "";
		var path = "Lua/Part/" + filePath;
		if (Assets.FindFile(path, ".lua", ".txt") is { } file && file.StartsWith(Assets.Root, StringComparison.Ordinal))
			return path;
		Log.Warn($"The script {path} isn't part of the installed game, so it won't run");
		return "";
	}

	protected override void OnCreated()
	{
		EquipManager.Instance.parts.Add(this);
		base.OnCreated();
		(onInit, onRelease, onSwitchView) = (Function("OnInit"), Function("OnRelease"), Function("OnSwitchView"));
		(onMatchStart, onMatchEnd, receiveMessage) = (Function("OnMatchStart"), Function("OnMatchEnd"), Function("ReceiveMessage"));
	}

	public void OnInit() => Run(onInit);

	/// <summary>Whether the item belongs to the local player.</summary>
	public bool IsMine => builder is { } wearer ? EntityGenerator.Instance.IsMine(wearer) : Player.GetShooter()?.IsOppPlayer() == false;

	/// <summary>
	/// Plays a visual effect of this item. The effect follows the character who wears the item or, if the item is a ball, the ball itself. If
	/// the effect is already playing, it starts again.
	/// </summary>
	/// <param name="anchor">The bone to which the effect is attached, or null to show it at the character's feet; not used for balls</param>
	public Particles? Play(EffectID effect, string? anchor)
	{
		Stop(effect);
		var parent = builder?.skeleton is not { } wearer ? Node : anchor == null ? wearer
			: wearer.FindChildRecursive(anchor) ?? throw new ArgumentException($"The character has no node \"{anchor}\"");
		return Effects.Instance.AttachMulti(effect, parent) is { } playing ? playingEffects[effect] = playing : null;
	}

	public void Stop(EffectID effect)
	{
		if (playingEffects.Remove(effect, out var playing))
			Effects.Instance.StopPartMulti(playing);
	}

	// An error in a script must not prevent the player from being dressed.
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

	/// <summary>Runs the script's function for taking off the item, stops the item's visual effects and releases the script.</summary>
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

	public virtual void ReciveMessage(IMessage message)
	{
		if (receiveMessage != null)
			Run(receiveMessage, (int)message.OpCode());
	}
}
