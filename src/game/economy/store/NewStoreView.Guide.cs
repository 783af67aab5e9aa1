using System.Collections;

namespace ZT4.Client;

// Leads to the first chest, and later to the one for which the player has saved.
partial class NewStoreView
{
	/// <summary>Where he was when he was last told what to do.</summary>
	GuidLevel lastGuidLevel;

	IEnumerator ChestGuildStore()
	{
		yield return null;
		if (Archive.GetGuidLevel() == GuidLevel.GotoBuyChest)
		{
			myPageController.TaptabButton(ChestTab);
			// He was told in the hub what to do here, and words would stand before the chest.
			yield return null;
			Lesson.Insist(chestStoreInfo.GetValueOrDefault(StoreManager.NewUserGuideChest), Archive.SkipToNextGuide, direction: FingerGuide.MyDirection.down);
		}
		// Who was sent here for something else is not led away from it.
		else if (Archive.GetChestGuideLevel() == 1 && Store.GuidingChestItem.chestId != 0 && currStoreType == StorePart.ChestStore && !isOpen)
			Lesson.Hint(chestStoreInfo.GetValueOrDefault((uint)Store.GuidingChestItem.chestId), direction: FingerGuide.MyDirection.down);
	}

	/// <summary>Who leaves the first chest where it is need not be sent again.</summary>
	public override void OnClose()
	{
		base.OnClose();
		if (Archive.GetGuidLevel() == GuidLevel.GotoBuyChest)
			Archive.SkipToNextGuide();
	}

	/// <summary>After the first chest the player goes on to his next match.</summary>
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
