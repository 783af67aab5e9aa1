using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Opens a chest before the player's eyes: it comes in, he opens it, one thing after the other comes out, and at the end all
/// lie side by side. Takes the chest's level id, what it held, what happens afterwards, and whether he has said "Open" already. A pack
/// of skills opens by itself.
/// The server has given everything already, so the player may leave out what he likes.
/// </summary>
public sealed partial class OpenChestShow : UIWindowBase
{
	public enum ContentType { Coin, Diamond, Equipment, BaseAppearance, Skill, CostumePart, Jersey, JerseyNumber, no }

	/// <summary>Seconds until a pack of skills shows what it held.</summary>
	const float PackTime = 1;

	Action? onComplete;
	List<ChestReward> rewards = [];
	ChestLook look = ChestLook.Of("");
	uint chestId;
	bool isPack, opened, _skipAnimation, skipWait, over, closedCamera;
	int resTotalCount;
	Button skipButton = null!;

	public override bool EnabledBlock => false;

	public override bool EscKeyBack => false;

	public override bool NeedAnimation => false;

	public static void Open(uint chestLvId, ChestContent content, Action? next = null, bool opened = false) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_OpenChestShow, [chestLvId, content, next, opened]);

	/// <summary>While the wardrobe is locked, better boots that came without a chest can be put on only here. Then the player goes on.</summary>
	public static void OfferToWear(IEnumerable<VC_GiftItem> gifts, Action? next)
	{
		List<ChestReward> better = PlayerShowView.EquipmentLocked ? [.. ChestNewRes.FindUpgrades(gifts)] : [];
		if (better.Count > 0)
			ViewManager.Instance.OpenWindow(WindowID.Win_OpenChestShow, [0u, null, next, false, better]);
		else
			next?.Invoke();
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewManager.Instance.CloseCircleLoadingWindow();
		onComplete = paras.Get<Action>(2);
		if (paras.Get<List<ChestReward>>(4) is { } better)
		{
			rewards = better;
			WindowStartCourtine(PlayOffersOnly());
			return;
		}
		var content = paras.Get<ChestContent>(1) ?? new();
		chestId = paras.Get<uint>(0);
		isPack = ECSIndexHelper.Instance.GetGlobalIdBySecondId(ECSIndexes.Types.IndexType.ChestDrop, chestId) < 0;
		rewards = ChestReward.FromContent(content);
		resTotalCount = rewards.Sum(static r => Cards(r));
		// A costume that lasts again may also run out again.
		foreach (var part in rewards.Where(static r => r.Type == ContentType.CostumePart && (r.Completes || r.Time > 0)))
			Stored.Set("Tiped" + EquipManager.PartToCostumeId(part.Id), 0);
		if (!isPack)
			DailyTaskManager.Instance.ReqeustCompleteDailyTask(DailyTaskType.DailyTaskChest);
		Init();
		if (paras.Get<bool>(3))
			Open();
		WindowStartCourtine(Play());
	}

	/// <summary>Coins and diamonds come as one card, all else one by one.</summary>
	static int Cards(ChestReward reward) => reward.Type is ContentType.Coin or ContentType.Diamond ? 1 : reward.Count;

	void Init()
	{
		look = ChestLook.Of(ChestManager.Instance.GetIconFromLvId(chestId));
		this.SetText("ChestNameText", isPack ? TextManager.Instance["TXT_SkillPack"] : ChestManager.Instance.GetChestName(ChestManager.GetChestIdFromLvId(chestId)));
		this.SetButton("OpenButton", TextManager.Instance[Texts.Open], Open)!.Node.Active = false;
		this.SetButton("FullScreenButton", null, Tap);
		skipButton = this.SetButton("SkipButton", null, Skip)!;
		// The first chest is to be seen.
		skipButton.Node.Active = !isPack && Archive.GetGuidLevel() != GuidLevel.SelectTourMatch;
		this.SetText("SkipText", TextManager.Instance[Texts.Skip]);
		Light(look.Light);
		foreach (var later in (ReadOnlySpan<string>)["CardPanel", "ResultRoot", "NewRes", "RollCount"])
			this.SetShown(later, false);
	}

	void Light(string colour)
	{
		if (Node.Get<Image>("Rays") is { } rays)
			rays.Colour = Colour.Parse(colour).Fade(0.55f);
		if (Node.Get<Image>("Glow") is { } glow)
			glow.Colour = Colour.Parse(colour).Fade(0.5f);
	}

	// What the player does

	void Tap()
	{
		if (over)
			Back();
		else if (opened)
			skipWait = true;
		else if (Node.FindChildRecursive("OpenButton") is { Active: true })
			Open();
	}

	void Open()
	{
		opened = true;
		skipButton.Node.Active = true;
	}

	/// <summary>Leaves out all that is still to come, except what the chest held.</summary>
	public void Skip()
	{
		_skipAnimation = true;
		skipButton.Node.Active = false;
	}

	/// <summary>Shows what else it held. After that it closes, and lets the player go on where he came from.</summary>
	public void Back()
	{
		if (!over || Closed)
			return;
		if (pages.Count > 0)
		{
			over = false;
			WindowStartCourtine(ShowPage());
			return;
		}
		CloseWindow();
		onComplete?.Invoke();
	}

	// The scene behind it need not be drawn.
	protected override void OnEnabled()
	{
		closedCamera = CameraManager.Instance?.IsCameraOpen(CameraManager.CameraType.Back3DCamera) == true;
		if (closedCamera)
			CameraManager.Instance!.CloseCamera(CameraManager.CameraType.Back3DCamera);
	}

	protected override void OnDisabled()
	{
		// When the game ends it may have gone already.
		if (closedCamera && CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera) is { } camera)
			camera.Enabled = true;
		closedCamera = false;
	}

	// What he sees

	IEnumerator Play()
	{
		yield return Appear();
		if (isPack)
		{
			yield return Wait.Seconds(PackTime);
			Skip();
		}
		while (!opened && !_skipAnimation)
			yield return null;
		if (!_skipAnimation)
			yield return OpenLid();
		foreach (var reward in rewards)
		{
			if (!_skipAnimation)
				yield return Reveal(reward);
			if (reward.Completes)
				yield return OfferToWear(reward);
		}
		yield return PlayRewardAnimation();
	}

	IEnumerator PlayOffersOnly()
	{
		_skipAnimation = true;
		foreach (var reward in rewards)
			yield return OfferToWear(reward);
		CloseWindow();
		onComplete?.Invoke();
	}

	/// <summary>Time to look, until the player taps.</summary>
	IEnumerator WaitOrTap(float seconds)
	{
		skipWait = false;
		for (var end = Clock.Now + seconds; Clock.Now < end && !skipWait && !_skipAnimation;)
			yield return null;
	}
}
