/*
 * Spawns one card for the career and one for online matches, and marks the card of the current
 * game type. Clicking a card's button runs Choose, which stores the game type and closes the page
 * after a short delay. The base class runs the loop that loads requested background scenes, and
 * returns to the hub once that loop has ended.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player choose between online matches and the career.</summary>
public sealed class VC_GameSelectView : VC_SelectView
{
	const string CardFolder = "UIPrefab/ViewComponet/GameSelect/";

	readonly Dictionary<GAME_TYPE, Node> cards = [];
	VC_PveMatch? pveMatchItem;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (PVEManager.Instance.ShowPVEGuide() != 1)
			StartRoutine(Blur());
		// VC_StadiumView compares this value with the newest unlocked stadium, so storing it here
		// means that page won't play the unlock animation for this stadium.
		SavedSettings.Set("StadiumId", DataCenter.Instance.UnlockedMaxStaNum);

		var content = Node.FindChildRecursive("Content")!;
		Add(GAME_TYPE.GAME_PVE, "VC_PveMatch", content);
		Add(GAME_TYPE.GAME_QUICK_START, "VC_NormalMatch", content);
		pveMatchItem = cards.GetValueOrDefault(GAME_TYPE.GAME_PVE)?.Get<VC_PveMatch>();
		pveMatchItem?.Refresh();
		pveMatchItem?.UpdateButtonState();
		cards.GetValueOrDefault(GAME_TYPE.GAME_QUICK_START)?.Get<VC_NormalMatch>()?.SetUp(this);
		UpdateSelect();
		StartRoutine(Guide());
	}

	void Add(GAME_TYPE type, string template, Node content)
	{
		// A card that can't be spawned stays out of the dictionary, which is why OnOpen looks
		// cards up with GetValueOrDefault and null checks.
		if (Assets.Spawn(CardFolder + template, content) is not { } card)
			return;
		cards[type] = card;
		card.Get<Button>("EnterButton")!.SetClick(() => Choose(type));
	}

	void Choose(GAME_TYPE type)
	{
		if (type == GAME_TYPE.GAME_PVE)
		{
			// While the career is locked, a click only shows a tip: the game type stays as it was
			// and the page remains open.
			if (PVEManager.Instance.IsPVElocked())
			{
				pveMatchItem?.ShowLockedTip();
				return;
			}
			// This only queues the scene. The base class waits for a running switch to finish
			// before it goes back to the hub.
			SwitchStadium(GameSceneManager.Instance.SceneEnum2String(PVEServer.Instance.GetSceneByCurrLevel()));
			// Skip this tutorial step, because the player has found the career without help.
			if (PVEManager.Instance.ShowPVEGuide() == 0)
				Archive.SetPVEGuide(2);
		}
		Game.Instance.CurrSelectGameType = type;
		UpdateSelect();
		StartRoutine(DelayClose());
	}

	void UpdateSelect()
	{
		foreach (var (type, card) in cards)
		{
			var isSelected = type == Game.Instance.CurrSelectGameType;
			card.FindChildRecursive("Bg_Selection")!.Active = isSelected;
			card.Get<Button>("EnterButton")!.SetStyle(isSelected ? "gold" : "blue");
		}
	}

	protected override IEnumerator? LoadSelectedScene() => ViewManager.Instance.SwitchToChosenScene();

	IEnumerator Guide()
	{
		yield return null;
		yield return null;
		yield return null;
		// If the tutorial has sent the player to this page to start the career, only point at the career.
		if (!PVEManager.Instance.IsPVElocked() && PVEManager.Instance.ShowPVEGuide() == 1)
			Tutorial.SayThenPoint(Texts.ChooseCareer, () => pveMatchItem?.Node.FindChildRecursive("GuideMask"),
				static () => Archive.SetPVEGuide(5), static () => Archive.SetPVEGuide(2));
		else if (!GameConfigurations.Instance.GetMyConfig<bool>("SkipCartasGuid") && Archive.GetGuidLevel() == GuidLevel.UsingSkillOver)
			Tutorial.ExplainNextStadium(BackButton.Node);
	}

	public override void OnStateChanged() => pveMatchItem?.Refresh();

	public override void OnClose()
	{
		base.OnClose();
		pveMatchItem?.CleanUp();
		PVEServer.Instance.recoverEnergyFlag = false;
	}
}
