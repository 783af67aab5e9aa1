namespace ZT4.Client;

/// <summary>What one level of a skill is worth. Descriptions show the texts, such as "25%" or "3"; mechanisms reckon with them.</summary>
public sealed class SkillGrowthData
{
	public int id, level;

	public string param1 = "", param2 = "", param3 = "", param4 = "", param5 = "", param6 = "", param7 = "", param8 = "", param9 = "";
}
