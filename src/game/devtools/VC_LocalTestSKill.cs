using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A panel for developers that lists all skills for the player's role. Clicking a skill uses it.</summary>
public sealed class VC_LocalTestSKill : ViewComponetBase
{
	/// <summary>
	/// The index of the selected skill level, starting at 0. Each view has its own skill panel, so this field is static to keep the selection
	/// when the view changes.
	/// </summary>
	static int dropDownVal;

	Node? template;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Node.Active = DeveloperTools.TestsSkills;
		var role = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? SkillType.ShootSkill : SkillType.KeepSkill;
		var skills = SkillManager.Instance.allSkills.FindAll(s => s.SkillType == SkillType.CommonSkill || s.SkillType == role);
		if (Node.Get<Dropdown>("skillLevelDropDown") is { } levels)
		{
			levels.RemoveAllListeners();
			levels.Options = [.. Enumerable.Range(1, skills.Max(static s => s.MaxLevel)).Select(static n => $"Level {n}")];
			levels.Value = dropDownVal;
			levels.Changed += static value => dropDownVal = value;
		}
		if (Node.FindChildRecursive("skillGrid") is not { } grid)
			return;
		template ??= grid.Children[0];
		foreach (var old in grid.Children.Skip(1).ToArray())
			old.Destroy();
		template.Active = false;
		foreach (var skill in skills)
		{
			var button = template.Copy(grid);
			(button.Name, button.Active) = (skill.SkillID.ToString(CultureInfo.InvariantCulture), true);
			button.ReplaceText("Text", skill.SkillName);
			button.Get<Button>()!.SetClick(() => OnClickSkill(skill.SkillID));
		}
	}

	public static void OnClickSkill(int id)
	{
		if (SkillManager.Instance.GetSkillById(id) is { } skill)
			Game.Instance.ReciveMessage(new UseSkillMsg
			{
				FrameId = FrameManager.Instance.FrameId + 1,
				SkillId = id,
				SkillLevel = Math.Clamp(dropDownVal + 1, 1, skill.MaxLevel),
				PlayerId = (int)DataCenter.Instance.MyId,
			});
	}
}
