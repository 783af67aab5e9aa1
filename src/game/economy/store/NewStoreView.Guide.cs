using System.Collections;

namespace ZT4.Client;

// Guides the player to their first chest, and later to chests they can afford.
partial class NewStoreView
{
	/// <summary>The tutorial step for which the player has already seen an explanation here.</summary>
	GuidLevel lastGuidLevel;

	IEnumerator ChestGuildStore()
	{
		yield return null;
		if (Archive.GetGuidLevel() == GuidLevel.GotoBuyChest)
		{
			myPageController.TaptabButton(ChestTab);
			// Only point at the chest. The hub has already explained what to do, and a text box would cover the chest.
			yield return null;
			Lesson.Insist(chestStoreInfo.GetValueOrDefault(StoreManager.NewUserGuideChest), Archive.SkipToNextGuide, direction: FingerGuide.MyDirection.down);
		}
		// Don't point at a chest if the player came here to get something else.
		else if (Archive.GetChestGuideLevel() == 1 && Store.GuidingChestItem.chestId != 0 && currStoreType == StorePart.ChestStore && !isOpen)
			Lesson.Hint(chestStoreInfo.GetValueOrDefault((uint)Store.GuidingChestItem.chestId), direction: FingerGuide.MyDirection.down);
	}

	/// <summary>If the player leaves without opening the first chest, skips this tutorial step.</summary>
	public override void OnClose()
	{
		base.OnClose();
		if (Archive.GetGuidLevel() == GuidLevel.GotoBuyChest)
			Archive.SkipToNextGuide();
	}

	/// <summary>Explains the next tutorial step after the player has opened the first chest.</summary>
	void ContinueTutorial()
	{
		var level = Archive.GetGuidLevel();
		if (level == lastGuidLevel || level is not (GuidLevel.SelectTourMatch or GuidLevel.WearEquipment))
			return;
		lastGuidLevel = level;
		if (level == GuidLevel.SelectTourMatch)
			Lesson.Remark(Texts.WhatChestsHold, () => Lesson.Hint(myPageController.GetCloseButton()?.Node, direction: FingerGuide.MyDirection.down), PromptStrip.Place.BesideTabs);
		else
			Lesson.Remark(Texts.PutOnNewEquipment, place: PromptStrip.Place.BesideTabs);
	}
}
