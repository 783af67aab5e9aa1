using Engine;

namespace ZT4.Client;

/// <summary>Base class for widgets, which are always in front of the current view (full-screen page).</summary>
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
