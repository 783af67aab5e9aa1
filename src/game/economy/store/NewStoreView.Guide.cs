using System.Collections;
using Engine;

namespace ZT4.Client;

// Leads to the first chest, and later to the one for which the player has saved.
partial class NewStoreView
{
	bool is_guided;

	IEnumerator ChestGuildStore()
	{
		yield return null;
		if (Archive.GetGuidLevel() == GuidLevel.GotoBuyChest)
			LeadTo(StoreManager.NewUserGuideChest, force: true);
		else if (Archive.GetChestGuideLevel() == 1 && Store.GuidingChestItem.chestId != 0)
			LeadTo((uint)Store.GuidingChestItem.chestId, force: false);
	}

	void LeadTo(uint chest, bool force)
	{
		refreshChestStore(false, 0);
		Lesson.Say("TXT_00626", () => Lesson.Point(chestStoreInfo.GetValueOrDefault(chest), static () => { }, FingerGuide.MyDirection.down, force));
	}

	/// <summary>After the first chest the player goes on to his next match.</summary>
	void GoOnWithGuide()
	{
		if (is_guided)
			return;
		if (Archive.GetGuidLevel() == GuidLevel.SelectTourMatch)
			Lesson.Say("TXT_00622", () => ViewStartCourtine(GuideEnd()));
		else if (Archive.GetGuidLevel() == GuidLevel.WearEquipment)
		{
			is_guided = true;
			Lesson.Say("TXT_00633", null);
		}
	}

	IEnumerator GuideEnd()
	{
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
		yield return GameSceneManager.Instance.SwitchArtScene(GameSceneManager.SceneName.Art01);
		Lesson.Point(myPageController.GetCloseButton()?.Node, direction: FingerGuide.MyDirection.down);
	}
}
