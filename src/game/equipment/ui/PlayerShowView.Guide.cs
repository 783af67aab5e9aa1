using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The tutorial of the wardrobe, in which the player puts on a jersey and shorts.
partial class PlayerShowView
{
	/// <summary>Saved states of the wardrobe's tutorial. The state is 0 if the tutorial hasn't started.</summary>
	const int Running = 1, Done = 2, Skipped = 3;

	const int LastStep = 6, SkippedStep = 7;

	static void RequestGuideStep(int step) => MessageDispatcher.Instance.DispatchMessage(GuideNotice(step));

	internal static ClientInnerMsg GuideNotice(int step) =>
		new ClientInnerMsg(OPCODE_GAME.MsgEquipGuideStep).Put("StartEquipButtonGuide", Running).Put("EquipButtonGuideStep", step);

	/// <summary>Starts the tutorial on the player's first visit to the wardrobe after equipment was unlocked.</summary>
	void CheckGuide()
	{
		if (Archive.GetStartEquip() == 0 && !HubGuide.SkipsTutorial && !EquipmentLocked)
		{
			// Skip the tutorial if the player already wears the jersey or the shorts that it recommends.
			if (EquipManager.Instance.IsUsingJersey(EquipManager.jerseyGuideId) || EquipManager.Instance.IsUsingJersey(EquipManager.ShortGuideId))
				SkipGuide();
			else
				StartRoutine(Guide());
		}
	}

	IEnumerator Guide()
	{
		yield return Wait.Seconds(0.1f);
		// Open the equipment tab for the start of the tutorial, unless the player has come to the wardrobe to see a new jersey.
		if (showPanelId != JerseyPanelID)
			tabs.TaptabButton(EquipPanelID);
		Tutorial.Say(Texts.DressYourPlayer, () =>
		{
			Archive.SetStartEquip(Running);
			Archive.SetEquipStep(0);
			RequestGuideStep(0);
		}, SkipGuide);
	}

	internal static void SkipGuide()
	{
		Archive.SetEquipStep(SkippedStep);
		Archive.SetStartEquip(Skipped);
	}

	void GuideToJerseys()
	{
		if (Archive.GetStartEquip() != Running || Archive.GetEquipStep() != 0)
			return;
		Tutorial.Say([.. ((List<string>)TextManager.Instance[Texts.ChooseJersey]).Take(1)], () => StartRoutine(Start()), SkipGuide);

		static IEnumerator Start()
		{
			yield return Wait.Seconds(0.5f);
			Archive.SetEquipStep(1);
			RequestGuideStep(1);
		}
	}

	/// <summary>Continues the wardrobe's tutorial if the player is already looking at the jerseys.</summary>
	IEnumerator ContinueOnJerseys()
	{
		yield return null;
		GuideToJerseys();
	}

	IEnumerator PointAt(Part part)
	{
		yield return null;
		Tutorial.ShowTip(
			Texts.PutOnNewEquipment, () => Tutorial.Hint(equipPartButtons.GetValueOrDefault(part)?.Node), PromptStrip.Place.OverPlayer);
	}

	void ContinueGuide(ClientInnerMsg notice)
	{
		if (notice.Get<int>("StartEquipButtonGuide") == 0)
			return;
		switch (notice.Get<int>("EquipButtonGuideStep"))
		{
			case 0 when showPanelId == JerseyPanelID: StartRoutine(ContinueOnJerseys()); break;
			// If the player owns better equipment than they wear, point at it before explaining the jerseys.
			case 0 when BetterPart is { } part: StartRoutine(PointAt(part)); break;
			case 0: Tutorial.PointAndBlock(tabs.GetTabButton(JerseyPanelID).Node, SkipGuide, direction: FingerGuide.MyDirection.down); break;
			case 2:
				Tutorial.PointAndBlock(
					jerseyPartButtons.Find(b => b.Part == Part.Shorts)?.Node, SkipGuide, direction: FingerGuide.MyDirection.down);
				break;
			case 5:
				Tutorial.SayThenPoint(Texts.TapYourLooks, () => tabs.GetTabButton(BaseAppearancePanelID).Node, SkipGuide, EndGuide);
				break;
		}
	}

	/// <summary>
	/// The type of equipment that the tutorial tells the player to change, because they own a better item than the one they wear. Null if
	/// there is none.
	/// </summary>
	static Part? BetterPart
	{
		get
		{
			var items = EquipManager.Instance;
			var worn = items.finalAttr.GetAverageValue();
			foreach (var part in (ReadOnlySpan<Part>)[Part.Boots, Part.Gloves, Part.Ball])
				if (items.GetEquipIdsWithPart(part).Any(IsBetter))
					return part;
			return null;

			bool IsBetter(uint id) => items.GetEquipment(id) is { alreadyHave: true, isEquiping: false }
				&& items.GetAfterReplacedEquipAttr(id).GetAverageValue() > worn;
		}
	}

	void EndGuide()
	{
		Archive.SetEquipStep(LastStep);
		Archive.SetStartEquip(Done);
		StartRoutine(ShowAppearanceGuide());
	}

	static IEnumerator ShowAppearanceGuide()
	{
		yield return Wait.Seconds(0.2f);
		Tutorial.ShowTip(Texts.ChangeYourLooks, place: PromptStrip.Place.OverPlayer);
	}
}
