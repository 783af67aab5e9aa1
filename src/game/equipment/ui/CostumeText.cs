/*
 * Turns costume data into display text; DescribeEffects looks up a text id per effect through
 * GetTextId and fills in the effect's value.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Returns texts about costumes, such as their bonuses and how long the player can still wear them.</summary>
static class CostumeText
{
	/// <summary>
	/// An empty translation is replaced by the default costume name.
	/// </summary>
	public static string Name(string textId) =>
		TextManager.Instance[textId] is var name && ((string)name).Length > 0 ? name : TextManager.Instance["TXT_Default_Costume"];

	/// <summary>
	/// Effects without a text id add nothing; the others end in two spaces, which separate them.
	/// </summary>
	public static string DescribeEffects(Costume costume) => string.Concat(costume.Effects.Select(
		e => GetTextId(e.CostumeEffect_) is { Length: > 0 } id ? TextManager.Instance.Fill(id, e.EffectValue) + "  " : ""));

	static string GetTextId(ECostumeEffect effect) => effect switch
	{
		ECostumeEffect.Ticket => Texts.CostumeEnergyBonus,
		ECostumeEffect.Fans => Texts.CostumeFansBonus,
		ECostumeEffect.Gold => Texts.CostumeCoinsBonus,
		ECostumeEffect.Lucky => Texts.LuckBonus,
		ECostumeEffect.Attributes => Texts.AllAttributesBonus,
		_ => "",
	};

	public static string FormatTimeLeft(long seconds) => TimeHelper.FormatWait(TimeSpan.FromSeconds(seconds));
}
