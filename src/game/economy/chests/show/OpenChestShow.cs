using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Shows the animation of opening a chest, and then the rewards inside. The player already owns the rewards, so the animation can be
/// skipped.
/// </summary>
public sealed partial class OpenChestShow : UIWindowBase
{
	public enum ContentType { Coin, Diamond, Equipment, BaseAppearance, Skill, CostumePart, Jersey, JerseyNumber, no }

	/// <summary>How long a closed skill pack is visible before its contents are shown, in seconds.</summary>
	const float PackTime = 1;

	Action? onComplete;
	List<ChestReward> rewards = [];
	ChestLook look = ChestLook.Of("");
	uint chestId;
	bool isPack, opened, _skipAnimation, skipWait, isPageShown, closedCamera;
	int resTotalCount;
	Button skipButton = null!;

	public override bool EnabledBlock => false;

	public override bool EscKeyBack => false;

	public override bool NeedAnimation => false;

	public static void Open(uint chestLvId, ChestContent content, Action? onSeen = null, bool opened = false) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_OpenChestShow, [chestLvId, content, onSeen, opened]);

	/// <summary>
	/// Lets beginners put on new items that are better than what they wear, because they can't do this in the wardrobe yet.
	/// </summary>
	/// <param name="onSeen">Called when the player has seen all better items, or immediately if there are none</param>
	public static void OfferToWear(IEnumerable<VC_GiftItem> gifts, Action? onSeen)
	{
		List<ChestReward> upgrades = PlayerShowView.EquipmentLocked ? [.. ChestNewRes.FindUpgrades(gifts)] : [];
		if (upgrades.Count > 0)
			ViewManager.Instance.OpenWindow(WindowID.Win_OpenChestShow, [0u, null, onSeen, false, upgrades]);
		else
			onSeen?.Invoke();
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewManager.Instance.CloseCircleLoadingWindow();
		onComplete = paras.Get<Action>(2);
		if (paras.Get<List<ChestReward>>(4) is { } upgrades)
		{
			rewards = upgrades;
			WindowStartCourtine(OfferUpgrades());
			return;
		}
		var content = paras.Get<ChestContent>(1) ?? new();
		chestId = paras.Get<uint>(0);
		isPack = ECSIndexHelper.Instance.GetGlobalIdBySecondId(ECSIndexes.Types.IndexType.ChestDrop, chestId) < 0;
		rewards = ChestReward.FromContent(content);
		resTotalCount = rewards.Sum(static r => CountCards(r));
		// The temporary costume now expires later, so allow another notification about its expiry.
		foreach (var costumePart in rewards.Where(static r => r.Type == ContentType.CostumePart && (r.UnlocksItem || r.CostumeSeconds > 0)))
			SavedSettings.Set("Tiped" + EquipManager.PartToCostumeId(costumePart.Id), 0);
		if (!isPack)
			DailyTaskManager.Instance.ReqeustCompleteDailyTask(DailyTaskType.DailyTaskChest);
		Init();
		if (paras.Get<bool>(3))
			Open();
		WindowStartCourtine(Play());
	}

	/// <summary>Returns how many cards a reward consists of. Coins and diamonds are a single card, regardless of their number.</summary>
	static int CountCards(ChestReward reward) => reward.Type is ContentType.Coin or ContentType.Diamond ? 1 : reward.Count;

	void Init()
	{
		look = ChestLook.Of(ChestManager.Instance.GetIconFromLvId(chestId));
		this.SetText("ChestNameText", isPack
			? TextManager.Instance["TXT_SkillPack"]
			: ChestManager.Instance.GetChestName(ChestManager.GetChestIdFromLvId(chestId)));
		this.SetButton("OpenButton", TextManager.Instance[Texts.Open], Open)!.Node.Active = false;
		this.SetButton("FullScreenButton", null, Tap);
		skipButton = this.SetButton("SkipButton", null, Skip)!;
		// Players have to open their first chest themselves before they can skip the rest of the animation.
		skipButton.Node.Active = !isPack && Archive.GetGuidLevel() != GuidLevel.SelectTourMatch;
		this.SetText("SkipText", TextManager.Instance[Texts.Skip]);
		SetLightColour(look.Light);
		foreach (var panel in (ReadOnlySpan<string>)["CardPanel", "ResultRoot", "NewRes", "RollCount"])
			this.SetShown(panel, false);
	}

	void SetLightColour(string colour)
	{
		if (Node.Get<Image>("Rays") is { } rays)
			rays.Colour = Colour.Parse(colour).WithAlpha(0.55f);
		if (Node.Get<Image>("Glow") is { } glow)
			glow.Colour = Colour.Parse(colour).WithAlpha(0.5f);
	}

	// Input

	void Tap()
	{
		if (isPageShown)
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

	/// <summary>Skips the animation and shows all rewards immediately.</summary>
	public void Skip()
	{
		_skipAnimation = true;
		skipButton.Node.Active = false;
	}

	/// <summary>Shows the next page of rewards, or closes the window after the last one.</summary>
	public void Back()
	{
		if (!isPageShown || Closed)
			return;
		if (pages.Count > 0)
		{
			isPageShown = false;
			WindowStartCourtine(ShowPage());
			return;
		}
		CloseWindow();
		onComplete?.Invoke();
	}

	// Don't render the 3D scene, because this window covers it.
	protected override void OnEnabled()
	{
		closedCamera = CameraManager.Instance?.IsCameraOpen(CameraManager.CameraType.Back3DCamera) == true;
		if (closedCamera)
			CameraManager.Instance!.CloseCamera(CameraManager.CameraType.Back3DCamera);
	}

	protected override void OnDisabled()
	{
		// When the game quits, the camera may already have been destroyed.
		if (closedCamera && CameraManager.Instance?.GetCamera(CameraManager.CameraType.Back3DCamera) is { } camera)
			camera.Enabled = true;
		closedCamera = false;
	}

	// Animation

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
			if (reward.UnlocksItem)
				yield return OfferToWear(reward);
		}
		yield return PlayRewardAnimation();
	}

	IEnumerator OfferUpgrades()
	{
		_skipAnimation = true;
		foreach (var reward in rewards)
			yield return OfferToWear(reward);
		CloseWindow();
		onComplete?.Invoke();
	}

	/// <summary>Waits for the given number of seconds, or until the player clicks.</summary>
	IEnumerator WaitOrTap(float seconds)
	{
		skipWait = false;
		for (var end = Clock.Now + seconds; Clock.Now < end && !skipWait && !_skipAnimation;)
			yield return null;
	}
}
