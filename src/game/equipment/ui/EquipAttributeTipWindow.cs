/*
 * Splits the help text at its line breaks and writes the pieces as rules; a click also closes the
 * window.
 */
namespace ZT4.Client;

/// <summary>Explains the five main attributes.</summary>
public sealed class EquipAttributeTipWindow : UIWindowBase
{
	public override Action? ClickAction => CloseWindow;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.WriteRules(((string)TextManager.Instance[Texts.AttributesHelp]).Split('\n'));
		this.SetButton("CloseButton", null, CloseWindow);
	}
}
