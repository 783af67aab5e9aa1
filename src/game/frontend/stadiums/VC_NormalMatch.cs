using Engine;

namespace ZT4.Client;

/// <summary>
/// The option to play online matches on the page where the player selects a game mode. Also lets the player select a stadium.
/// </summary>
public sealed class VC_NormalMatch : StadiumCard
{
	VC_GameSelectView? gameSelectView;
	uint selectId = 1;

	// The last stadium in the list isn't playable.
	static int LastStadium => StadiumManager.Instance.StadiumItems.Count - 1;

	public void SetUp(VC_GameSelectView parentView)
	{
		gameSelectView = parentView;
		selectId = StadiumManager.Instance.SelectedStadiumId;
		this.SetButton("LeftButton", null, LeftButtonClick);
		this.SetButton("RightButton", null, RightButtonClick);
		OnEnter();
	}

	public void OnEnter()
	{
		if (StadiumManager.Instance.GetStadiumItem(selectId) is not { } stadium)
			return;
		ShowStadium(stadium, "EnterButton");
		if (stadium.Id <= UnlockedCount)
			StadiumManager.Instance.SetSelectedStadiumId(selectId);
		Node.FindChildRecursive("LeftButton")!.Active = selectId > 1;
		Node.FindChildRecursive("RightButton")!.Active = selectId < LastStadium;
		var pages = Node.FindChildRecursive("Pages")!.Children;
		for (var i = 0; i < pages.Count; i++)
			pages[i].Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(i + 1 == selectId ? "UI/kit/page-on" : "UI/kit/page");
	}

	public void LeftButtonClick() => ChangeStadium(-1);

	public void RightButtonClick() => ChangeStadium(1);

	void ChangeStadium(int direction)
	{
		if (selectId + direction < 1 || selectId + direction > LastStadium)
			return;
		selectId = (uint)(selectId + direction);
		gameSelectView?.SwitchStadium(GameSceneManager.Instance.StadiumNum2SceneString((int)selectId));
		OnEnter();
	}
}
