using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A button that scrolls to the jerseys or the shorts in the wardrobe.</summary>
public sealed class JerseyPartButton : PartButton
{
	protected override string ImagePath => EquipPartHelper.GetTexPath(Part);

	protected override bool HasNew => Tips.Instance.HaveNewJersey(Part);

	public void SetParams(List<JerseyPartButton> jerseyPartButtons, Part part, Action<Part> action) => Bind(jerseyPartButtons, part, () =>
	{
		action(part);
		if (part == Part.Shorts && Archive.GetStartEquip() == 1 && Archive.GetEquipStep() == 2)
			MonoHelper.StartRoutine(ContinueGuideAtShorts());
	});

	protected override void OnStarted()
	{
		if (Part == Part.Jersey)
			SetSelected();
	}

	// Continues the wardrobe's tutorial when the list has scrolled to the shorts.
	static IEnumerator ContinueGuideAtShorts()
	{
		yield return Wait.Seconds(1);
		Archive.SetEquipStep(3);
		MessageDispatcher.Instance.DispatchMessage(PlayerShowView.GuideNotice(3));
	}
}
