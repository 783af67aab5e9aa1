using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Covers everything while the other player has to answer. In the end the player takes back what he has asked, and is free for something else.</summary>
public sealed class BlockWindow : Component
{
	/// <summary>A little longer than the other one has time.</summary>
	const float MaxWaitTime = FightToast.MaxDuration + 3;

	/// <summary>The server tells why nothing has come of it, if the line is whole.</summary>
	const float MaxReplyTime = 3;

	const float TurnPerSecond = 300;

	Node? loadingCircle;
	float waitTime;
	bool gaveUp;
	string message = "";

	/// <summary>The newest one; none once it closed.</summary>
	public static BlockWindow? Instacne { get => field.Live(); private set; }

	/// <summary>The id of the message that is waited for.</summary>
	[NoCopy]
	public string WaitId { get; set; } = "";

	/// <param name="other">for whom he waits</param>
	public static void Show(string waitMessageId, string other)
	{
		// Another press on the same key must not lay a second one over the first.
		if (Instacne?.WaitId == waitMessageId)
			return;
		if (Canvas.Main is not { } canvas || ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/BlockWindow")?.Copy(canvas.Node) is not { } node)
			return;
		node.MakeRect().Stretch();
		node.Get<BlockWindow>()!.WaitId = waitMessageId;
		node.Get<BlockWindow>()!.message = TextManager.Instance.Fill(Texts.WaitingForPlayer, other);
	}

	public void Close() => Node.Destroy();

	/// <summary>He does not want to wait any longer.</summary>
	public void Leave()
	{
		GiveUp();
		Close();
	}

	void GiveUp()
	{
		gaveUp = true;
		ChatManager.Answer(new() { MessageId = WaitId }, Zt4Proto.InviteFightPhase.InviterGiveUp);
	}

	protected override void OnCreated() => Instacne = this;

	protected override void OnStarted()
	{
		loadingCircle = Node.FindChildRecursive("LoadingCircle");
		this.SetButton("CancelButton", null, Leave);
	}

	/// <summary>Whatever opens meanwhile lies below it.</summary>
	protected override void OnLateUpdate() => Node.ToFront();

	protected override void OnUpdate()
	{
		waitTime += Clock.Delta;
		if (loadingCircle != null)
			loadingCircle.LocalEuler -= new Vector3(0, 0, TurnPerSecond * Clock.Delta);
		this.Write("HintText", $"{message} {MathF.Ceiling(MathF.Max(0, MaxWaitTime - waitTime))}");
		if (waitTime > MaxWaitTime && !gaveUp)
			GiveUp();
		if (waitTime > MaxWaitTime + MaxReplyTime)
			Close();
	}
}
