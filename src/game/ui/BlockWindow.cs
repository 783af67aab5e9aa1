using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Blocks the screen after the player has invited an opponent to a match, until the opponent answers.</summary>
public sealed class BlockWindow : Component
{
	/// <summary>How long to wait for the opponent to accept or decline the match, in seconds.</summary>
	const float MaxWaitTime = FightToast.MaxDuration + 3;

	/// <summary>How long to wait for the server to confirm that the match invitation was cancelled, in seconds.</summary>
	const float MaxReplyTime = 3;

	const float DegreesPerSecond = 300;

	Node? loadingCircle;
	float waitTime;
	bool isCancelled;
	string message = "";

	/// <summary>The window that is currently open, or null.</summary>
	public static BlockWindow? Instacne { get => field.Live(); private set; }

	[NoCopy]
	public string WaitId { get; set; } = "";

	/// <param name="playerName">The nickname of the invited player</param>
	public static void Show(string waitMessageId, string playerName)
	{
		// Don't open a second window if the player clicks on the invitation button twice.
		if (Instacne?.WaitId == waitMessageId)
			return;
		if (Canvas.Main is not { } canvas
			|| ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/BlockWindow")?.Copy(canvas.Node) is not { } node)
			return;
		node.MakeRect().Stretch();
		node.Get<BlockWindow>()!.WaitId = waitMessageId;
		node.Get<BlockWindow>()!.message = TextManager.Instance.Fill(Texts.WaitingForPlayer, playerName);
	}

	public void Close() => Node.Destroy();

	/// <summary>Cancels the invitation and closes the window.</summary>
	public void Leave()
	{
		CancelInvitation();
		Close();
	}

	void CancelInvitation()
	{
		isCancelled = true;
		ChatManager.Answer(new() { MessageId = WaitId }, Zt4Proto.InviteFightPhase.InviterGiveUp);
	}

	protected override void OnCreated() => Instacne = this;

	protected override void OnStarted()
	{
		loadingCircle = Node.FindChildRecursive("LoadingCircle");
		this.SetButton("CancelButton", null, Leave);
	}

	/// <summary>Keeps this window in front of all windows that open later.</summary>
	protected override void OnLateUpdate() => Node.ToFront();

	protected override void OnUpdate()
	{
		waitTime += Clock.Delta;
		if (loadingCircle != null)
			loadingCircle.LocalEuler -= new Vector3(0, 0, DegreesPerSecond * Clock.Delta);
		this.ReplaceText("HintText", $"{message} {MathF.Ceiling(MathF.Max(0, MaxWaitTime - waitTime))}");
		if (waitTime > MaxWaitTime && !isCancelled)
			CancelInvitation();
		if (waitTime > MaxWaitTime + MaxReplyTime)
			Close();
	}
}
