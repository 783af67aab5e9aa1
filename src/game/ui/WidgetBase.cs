using Engine;

namespace ZT4.Client;

/// <summary>The base of the widgets that stay above the views. Showing one brings it before the others.</summary>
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
