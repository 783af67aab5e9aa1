/*
 * Gives a face part's button its image and new marker; a click runs the caller's action first and
 * then selects the button, while the skin colour button selects itself on start.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A button that scrolls to a part of the face.</summary>
public sealed class AppearancePartButton : PartButton
{
	protected override string ImagePath => BaseAppearancePartHelper.GetTexPath(Part, false);

	protected override bool HasNew => Part != 0 && Tips.Instance.HaveNewBA(Part);

	public void SetParams(List<AppearancePartButton> e, Part part, Action<Part> action) => Bind(e, part, () =>
	{
		action(part);
		SetSelected();
	});

	protected override void OnStarted()
	{
		if (Part == Part.SkinColor)
			SetSelected();
	}
}
