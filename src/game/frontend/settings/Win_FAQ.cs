using Engine;

namespace ZT4.Client;

/// <summary>Lets the player have his first lesson again.</summary>
public sealed class Win_FAQ : UIWindowBase
{
	public const string Id = "Settings/Win_FAQ";

	/// <summary>The practice runs once more: it moves nothing forward.</summary>
	public static bool isFAQ { get; set; }

	/// <summary>How far the player was before it began; he is there again when it ends.</summary>
	public static GuidLevel beforeGuidLevel { get; set; }

	/// <summary>Without its screens the lesson would never end.</summary>
	public static bool HasLesson => Assets.Exists("UIPrefab/GlobalWidget/" + WidgetID.GW_GuidStart);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("Guide", null, NewPlayeGuid)!.Interactable = HasLesson;
		this.SetButton("backBtn", null, CloseWindow);
	}

	public static void NewPlayeGuid()
	{
		isFAQ = true;
		ViewOperateGuidBase.Round = 1;
		beforeGuidLevel = Archive.GetGuidLevel();
		Archive.SetGuidLevel(GuidLevel.MatchGuide);
		Game.Instance.IsBeginner = true;
		Lesson.Begin();
	}
}
