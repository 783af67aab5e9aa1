using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Leads a beginner by the hand inside a view, once, and catches the touches that would lead elsewhere.</summary>
public abstract class ViewComponetGuideBase : ViewComponetBase, IHitFilter
{
	static readonly HashSet<GuideType> haveGuided = [];

	/// <summary>Where touches get through while not everything is blocked.</summary>
	protected UIRect? noBlcokRecttransform;

	[NoCopy]
	public bool BlockAll { get; set; }

	public override bool NeedInitial => Lesson.IsPracticeMatch;

	public abstract GuideType GetGuideType();

	/// <summary>Shown already in this beginner's tutorial.</summary>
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

	/// <summary>True catches the touch.</summary>
	public bool IsRaycastLocationValid(Vector3 world) => BlockAll || noBlcokRecttransform?.Contains(world) != true;
}
