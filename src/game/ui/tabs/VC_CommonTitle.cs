using Engine;

namespace ZT4.Client;

/// <summary>A title bar with a close button and a row of tabs.</summary>
public sealed class VC_CommonTitle : Component
{
	Node? buttonContent;
	ToggleGroup? buttonsGroup;

	public string BUTTON_Path { get; set; } = "UIPrefab/ViewComponet/VC_CommonTitleButton";

	public void Open(string title, Action closeAction)
	{
		this.SetText("TitleText", title);
		if (Node.Get<Button>("BackButton") is { } back)
			back.SetClick(closeAction);
	}

	/// <summary>Adds a tab to the title bar, and returns the tab's badge.</summary>
	public Node? AddButton(Action clickAction, Sprite? icon, string name)
	{
		buttonContent ??= Node.FindChildRecursive("ButtonContent");
		buttonsGroup ??= buttonContent?.GetOrAdd<ToggleGroup>();
		return ResourceManager.Instance.Load<Node>(BUTTON_Path)?.Copy(buttonContent).Get<VC_CommonTitleButton>()
			?.SetParams(clickAction, icon, name, buttonsGroup);
	}
}
