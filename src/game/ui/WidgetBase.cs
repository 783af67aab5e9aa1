using Engine;

namespace ZT4.Client;

/// <summary>
/// Base class for widgets, which stay in front of all views. When a widget is shown, it moves in front of the other widgets.
/// </summary>
public abstract class WidgetBase : ViewComponetBase
{
	[NoCopy]
	public override bool Actived
	{
		get => Node.Active;
		set
		{
			Node.Active = value;
			if (value)
				Node.Parent?.ToFront();
		}
	}
}
