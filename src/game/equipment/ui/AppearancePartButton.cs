using Zt4Proto;

namespace ZT4.Client;

/// <summary>Leads to one part of the face.</summary>
public sealed class AppearancePartButton : HubPartButton
{
	protected override string Picture => BaseAppearancePartHelper.GetTexPath(part, false);

	protected override bool HasNew => part != 0 && Tips.Instance.HaveNewBA(part);

	public void SetParams(List<AppearancePartButton> e, Part part, Action<Part> action) => Bind(e, part, () =>
	{
		action(part);
		SetSelected();
	});

	protected override void OnStarted()
	{
		if (part == Part.SkinColor)
			SetSelected();
	}
}
