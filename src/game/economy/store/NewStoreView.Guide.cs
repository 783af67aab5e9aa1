using System.Collections;

namespace ZT4.Client;

// Shows the player how to open their first chest, and later recommends chests they can afford.
partial class NewStoreView
{
	/// <summary>The last tutorial step that was explained in the store.</summary>
	GuidLevel lastGuidLevel;

	IEnumerator ChestGuildStore()
	{
		yield return null;
		if (Archive.GetGuidLevel() == GuidLevel.GotoBuyChest)
		{
			myPageController.TaptabButton(ChestTab);
			// Point at the chest without any text, because the hub has already explained what to do.
			yield return null;
			if (chestStoreInfo.GetValueOrDefault(StoreManager.NewUserGuideChest) is { ActiveInTree: true } chest)
				Tutorial.PointAndBlock(chest, HubGuide.SkipFirstHints, direction: FingerGuide.MyDirection.down);
			else
				Archive.SkipToNextGuide();
		}
		// Don't recommend a chest if the player has come to the store to get something else.
		else if (Archive.GetChestGuideLevel() == 1 && Store.GuidingChestItem.chestId != 0 && currStoreType == StorePart.ChestStore && !isOpen)
			Tutorial.Hint(chestStoreInfo.GetValueOrDefault((uint)Store.GuidingChestItem.chestId), direction: FingerGuide.MyDirection.down);
	}

	/// <summary>Skips the tutorial step about chests if the player leaves the store without opening their first chest.</summary>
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
			Tutorial.ShowTip(Texts.WhatChestsHold,
				() => Tutorial.Hint(myPageController.GetCloseButton()?.Node, direction: FingerGuide.MyDirection.down), PromptStrip.Place.BesideTabs);
		else
			Tutorial.ShowTip(Texts.PutOnNewEquipment, place: PromptStrip.Place.BesideTabs);
	}
}
