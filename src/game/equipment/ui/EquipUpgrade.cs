/*
 * Plays a full-screen sequence that celebrates the upgrade of one item. SetParams stores the item
 * and starts Play, which empties a bar, replaces the old rank with the new one, moves the card and
 * then runs ShowAttributes and ShowTip. The item must already have its new rank, because the old
 * rank and the old attributes are looked up with rank - 1. Clicks and the Esc key are ignored
 * until ShowTip sets playEnd.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Shows the animation of an upgrade, in which an item's attributes increase.</summary>
public sealed class EquipUpgrade : UIWindowBase
{
	const string RowTemplate = "UIPrefab/ViewComponet/VC_AttributeSingle";

	const float RowScale = 1.5f, TipDelay = 0.3f, TipFade = 0.6f;

	/// <summary>
	/// Rows are reused: ShowOldRank hides them, and RowAt shows them again or adds another.
	/// </summary>
	readonly List<VC_Attribute> rows = [];
	readonly List<Camera> cameras = [];
	Equipment equip = null!;
	Text rankText = null!;
	Tween? tipAnimation;
	bool playEnd;

	/// <summary>How long each step of the animation takes, in seconds. The steps that show the attributes use attrTime instead.</summary>
	public float rankTime { get; set; } = 1;

	public float attrTime { get; set; } = 1;

	public override bool EnabledBlock => false;

	public override bool EscKeyBack => playEnd;

	public override void OnInit()
	{
		if (_inited)
			return;
		_inited = true;
		rankText = Node.Get<Text>("EquipRankText")!;
		Node.Get<Button>()?.SetClick(() =>
		{
			if (playEnd)
				CloseWindow();
		});
		this.SetText("TitleText", TextManager.Instance["TXT_Equip_Upgraded"]);
	}

	public static void Open(uint id) => ViewManager.Instance.OpenWindow(WindowID.Win_EquipUpgrade, [id]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SetParams(paras.Get<uint>(0), null);
	}

	// Don't render the 3D scene, because this window covers the whole screen.
	protected override void OnEnabled()
	{
		// Remembers which cameras were switched off, so that OnDisabled can switch the same ones
		// on again.
		cameras.AddRange(CameraManager.Instance?.CurSceneCameras ?? []);
		foreach (var camera in cameras)
			camera.Enabled = false;
	}

	protected override void OnDisabled()
	{
		tipAnimation?.Kill();
		// A camera may have been destroyed while the window was open, so those are skipped. The
		// list is then cleared for the next OnEnabled.
		foreach (var camera in cameras)
			if (!camera.Gone)
				camera.Enabled = true;
		cameras.Clear();
	}

	public void SetParams(uint id, Equipment? equipment)
	{
		// A given item takes precedence over the id. If neither leads to an item, no animation
		// starts.
		if ((equipment ?? EquipManager.Instance.GetEquipment(id)) is not { } item)
			return;
		(equip, playEnd) = (item, false);
		this.SetText("TipText", TextManager.Instance[Texts.ClickToContinue], show: false);
		SoundsManger.Instance.Play(SoundID.Staminaup);
		StartRoutine(Play());
	}

	IEnumerator Play()
	{
		ShowOldRank();
		var card = Node.FindChildRecursive("Equip")!;
		card.Position = Node.FindChildRecursive("EquipStartPos")!.Position;
		var (bar, full) = (Node.FindChildRecursive("FragCountImage")!.Rect!, Node.FindChildRecursive("MaxImage")!.Rect!.Width);
		// The animation of the bar and the wait below both last rankTime, so the icon's light
		// comes on at about the moment when the new rank appears.
		Tween.Value(full, 0, rankTime, w => bar.Width = w, bar.Node).OnDone(() => Node.Get<UIFlowLight>("EquipIconImage")?.Enable());
		yield return Wait.Seconds(rankTime);

		rankText.Value = FormatNumber(equip.rank);
		var fontSize = rankText.FontSize;
		yield return ResizeRank(fontSize * 2, fontSize);
		yield return ResizeRank(fontSize, fontSize * 2);
		// ResizeRank leaves an interpolated size that was cut to a whole number, so the exact size
		// is restored here.
		rankText.FontSize = fontSize;
		Tween.MoveWorld(card, Node.FindChildRecursive("EquipEndPos")!.Position, rankTime);
		yield return Wait.Seconds(rankTime);

		yield return ShowAttributes();
		yield return ShowTip();
	}

	void ShowOldRank()
	{
		this.SetSprite("EquipIconImage", equip.iconPath);
		this.SetSprite("TitleImage", EquipRarityHelper.GetBGImagePath(equip.rarity));
		this.SetText("EquipNameText", equip.name);
		this.SetText("PartText", EquipPartHelper.GetString(equip.part));
		Node.Get<UIFlowLight>("EquipIconImage")?.Disable();
		rankText.Value = FormatNumber(equip.rank - 1);
		foreach (var row in rows)
			row.Node.Active = false;
	}

	static string FormatNumber(int value) => value.ToString(CultureInfo.InvariantCulture);

	IEnumerator ResizeRank(float from, float to)
	{
		// Play calls this twice, so both halves together take about rankTime.
		var time = 0.5f * rankTime;
		for (float elapsed = 0; elapsed < time; elapsed += Clock.Delta)
		{
			rankText.FontSize = (int)float.Lerp(from, to, elapsed / time);
			yield return null;
		}
	}

	IEnumerator ShowAttributes()
	{
		// Without both sets of attributes there is nothing to compare. Only this step ends then,
		// and Play still goes on to ShowTip.
		if (EquipManager.Instance.GetEquipAttribute(equip.id) is not { } attributes
			|| EquipManager.Instance.GetEquipAttribute(equip.id, equip.rank - 1) is not { } oldAttributes)
			yield break;
		this.SetShown("color_bar_pos", true);
		var rowCount = 0;
		for (var name = EquipUpAttr.AttrName.POWER; name < EquipUpAttr.AttrName.ATTR_COUNT; name++)
		{
			if (attributes.currentAttr(name) == 0)
				continue;
			// Attributes that are 0 get no row, so rows are counted separately from the attribute
			// names to avoid gaps.
			var row = RowAt(rowCount++);
			var gain = attributes.currentAttr(name) - oldAttributes.currentAttr(name);
			// The format always shows the sign of a change: 3 becomes "+3", -2 becomes "-2" and 0
			// stays "0".
			row.SetValueFromStart(attributes.currentAttr(name), gain.ToString("+#;-#;0", CultureInfo.InvariantCulture), 0,
				attributes.currentRatio(name), attrTime, EquipUpAttr.GetString(name), null);
			yield return Wait.Seconds(attrTime);
		}
	}

	VC_Attribute RowAt(int index)
	{
		// Callers must ask for rows in order from 0, because only the row directly after the last
		// one can be created.
		if (index == rows.Count)
			rows.Add(ResourceManager.Instance.Load<Node>(RowTemplate)!
				.Copy(Node.FindChildRecursive("AttributesParent")).Get<VC_Attribute>()!);
		var row = rows[index];
		row.Node.Active = true;
		row.Node.LocalScale = new Vector3(RowScale);
		return row;
	}

	IEnumerator ShowTip()
	{
		yield return Wait.Seconds(TipDelay);
		// Set before the text is looked up, so that the window can be closed during the fade, or
		// if there is no text.
		playEnd = true;
		if (Node.Get<Text>("TipText") is not { } text)
			yield break;
		// Read before the text turns transparent, because the fade ends on this colour.
		var colour = text.Colour;
		text.Node.Active = true;
		text.Alpha = 0;
		tipAnimation = Tween.Colour(text, colour, TipFade);
	}
}
