using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Base class for hints and exercises that guide new players through a view. A hint blocks all clicks that would lead elsewhere, and is
/// shown only once per practice match.
/// </summary>
public abstract class ViewComponetGuideBase : ViewComponetBase, IHitFilter
{
	static readonly HashSet<GuideType> haveGuided = [];

	/// <summary>The only area of the screen that the player can click while a hint blocks all other clicks.</summary>
	protected UIRect? noBlcokRecttransform;

	[NoCopy]
	public bool BlockAll { get; set; }

	public override bool NeedInitial => Tutorial.IsPracticeMatch;

	public abstract GuideType GetGuideType();

	/// <summary>Whether this hint has already been shown.</summary>
	[NoCopy]
	public bool GuideOver
	{
		get => haveGuided.Contains(GetGuideType());
		set
		{
			if (value && GetGuideType() != GuideType.None)
				haveGuided.Add(GetGuideType());
			else
				haveGuided.Remove(GetGuideType());
		}
	}

	public static void ClearHaveGuided() => haveGuided.Clear();

	[NoCopy]
	public override bool RenderUpdateToggle
	{
		get => base.RenderUpdateToggle && !GuideOver;
		set => base.RenderUpdateToggle = value;
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		noBlcokRecttransform = Node.Rect;
		BlockAll = true;
	}

	public override void OnClose()
	{
		base.OnClose();
		GuideOver = true;
	}

	/// <summary>Whether this hint intercepts a click at this position.</summary>
	public bool IsRaycastLocationValid(Vector3 world) => BlockAll || noBlcokRecttransform?.Contains(world) != true;
}
