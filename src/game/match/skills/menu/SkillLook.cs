using System.Globalization;
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Shows the icons of skills, animates them, and describes what skills do. The disc behind an icon is red for shooting skills, blue for
/// keeping skills, and green for skills that fit both roles.
/// </summary>
public static class SkillLook
{
	public static string GetIconPath(this SkillData skill) => "UI/AbilityIcons/" + skill.Icon;

	/// <param name="root">The button or list entry that shows the skill. It contains a node "SkillIcon" and, optionally, a node "Disc"</param>
	public static void Show(Node root, SkillData skill, bool isAvailable = true)
	{
		if (root.Get<Image>("SkillIcon") is { } icon)
		{
			icon.Sprite = ResourceManager.Instance.Load<Sprite>(skill.GetIconPath());
			icon.Gray = isAvailable ? 0 : 1;
		}
		root.SetSprite("Disc", "UI/kit/skill-" + (isAvailable ? ColourName(skill.TurnType) : "off"));
	}

	static string ColourName(SkillType type) => type switch { SkillType.ShootSkill => "red", SkillType.KeepSkill => "blue", _ => "green" };

	/// <summary>Lets a skill's icon bounce once.</summary>
	public static void Pop(Node? node)
	{
		if (node == null)
			return;
		Reset(node);
		Tween.Value(0, 1, 0.45f, t => SetScale(node, 1 + 0.28f * MathF.Sin(t * MathF.PI * 3) * (1 - t)), node);
	}

	/// <summary>Swings a skill's icon from side to side.</summary>
	public static void Wobble(Node? node)
	{
		if (node == null)
			return;
		Reset(node);
		Tween.Value(0, 1, 0.7f, t => node.LocalEuler = new(0, 0, 4 * MathF.Sin(t * MathF.PI * 6) * (1 - t)), node);
	}

	public static void Reset(Node node)
	{
		Tween.KillAll(node);
		SetScale(node, 1);
		node.LocalEuler = Vector3.Zero;
	}

	static void SetScale(Node node, float size) => node.LocalScale = new(size, size, 1);

	/// <summary>Returns the description of a skill, with the values for the given level filled in.</summary>
	public static string Describe(Zt4Proto.Skill skill, int level)
	{
		var growth = SkillManager.Instance.GetGrowthData((int)skill.SkillId, level);
		string text = TextManager.Instance[skill.SkillData.Description];
		return growth == null
			? text
			: string.Format(CultureInfo.InvariantCulture, text, Localise(growth.param1), Localise(growth.param2),
				Localise(growth.param3), Localise(growth.param4));
	}

	/// <summary>Replaces the decimal point of a value from a table with the separator of the player's language.</summary>
	static string Localise(string value) => value.Replace(".", TextManager.Instance.Numbers.NumberDecimalSeparator);

	/// <summary>Describes the effect of a skill's level in a few words, such as "Power +10" or "Players: 5".</summary>
	public static string Bonus(SkillData skill, string value)
	{
		string text = TextManager.Instance[skill.UpgradeText];
		value = Localise(value);
		return text.Contains("{0}")
			? string.Format(CultureInfo.InvariantCulture, text, value)
			: $"{text} {(value.Contains('-') ? value : "+" + value)}";
	}
}
