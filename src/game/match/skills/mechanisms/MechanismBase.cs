using System.Globalization;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>One effect of a skill on the match, such as a higher ball speed or an obstacle.</summary>
public abstract class MechanismBase : IGameMessageReceiver, IFixedUpdate
{
	/// <summary>
	/// The section of the tuning values in which the script of a skill effect stores parameters, such as the name of an animation. The section
	/// is cleared before each effect, so that no parameters of the previous effect remain.
	/// </summary>
	const string SettingsSection = "Skill Mechanism Paras";

	const string FunctionName = "GetGameConfigurations";

	/// <summary>The skill that started this mechanism.</summary>
	public Skill belongedSkill { get; private set; } = null!;

	public int Id { get; private set; }

	/// <summary>The script of the effect, with lines such as p["Stat_Power"]=p["Stat_Power"]+Param1.</summary>
	public string Expression { get; private set; } = "";

	/// <summary>The message that starts the mechanism.</summary>
	public OPCODE_GAME TriggerMsg { get; private set; } = OPCODE_GAME.MsgUseSkill;

	/// <summary>Whether the mechanism has finished.</summary>
	public bool IsOver { get; set; }

	protected static Ball? ball => Ball.GetBall();

	protected static Player? myPlayer => Player.GetMyPlayer();

	protected static Player? oppPlayer => Player.GetOppPlayer();

	protected bool UsedByOpponent => belongedSkill.SkillUser == SkillUser.OppPlayer;

	public static MechanismBase? Create(MechanismType type) => type switch
	{
		MechanismType.MUpdateSelfData => new MUpdateSelfData(),
		MechanismType.MUpdateOPPData => new MUpdateOPPData(),
		MechanismType.MAddObstacle => new MAddObstacle(),
		MechanismType.MAddEffect => new MAddEffect3d(),
		MechanismType.MChangeModelProperties => new MChangeModelPropeties(),
		MechanismType.MThrowItem => new MThrowItem(),
		MechanismType.MScreenEffect => new MScreenEffect(),
		MechanismType.MPlayAnimation => new MPlayAnimation(),
		MechanismType.MIgnoreCollider => new MIgroneCollider(),
		MechanismType.MPlaysound => new MPlaySound(),
		MechanismType.MTimeScale => new MTimeScale(),
		MechanismType.MChangeBallAcc => new MChangeBallAcc(),
		MechanismType.MStopEffect => new MStopEffect3d(),
		MechanismType.MTimeLimit => new MTimeLimit(),
		MechanismType.MDistanceDelegate => new MDistanceDelegate(),
		MechanismType.MChangePlayerModleTexture => new MChangePlayerModleTexture(),
		_ => null,
	};

	public void SetTableValues(int id, string expression, OPCODE_GAME? trigger) =>
		(Id, Expression, TriggerMsg) = (id, expression, trigger ?? TriggerMsg);

	/// <summary>
	/// Copies the effect, because the instances from the table are only templates. Override this if the effect contains a list.
	/// </summary>
	public virtual MechanismBase DeepCopy() => (MechanismBase)MemberwiseClone();

	public MechanismBase CopyFor(Skill skill)
	{
		var copy = DeepCopy();
		copy.belongedSkill = skill;
		return copy;
	}

	public virtual void Apply()
	{
		GameConfigurations.Instance.ClearMySection(SettingsSection);
		GameConfigurations.Instance.ClearOppSection(SettingsSection);
		ApplyExpression();
		IsOver = true;
	}

	/// <summary>
	/// Undoes the effect's changes to the scene. Its changes to the tuning values, such as a higher ball speed, are undone when the whole
	/// skill ends.
	/// </summary>
	public virtual void Revert() => IsOver = false;

	/// <summary>Called in every logic frame while the skill is active, even before this effect has started.</summary>
	public virtual void OnFixedUpdate()
	{
	}

	public virtual void ReciveMessage(IMessage message)
	{
		if (message.OpCode() != TriggerMsg)
			return;
		try
		{
			Apply();
		}
		catch (Exception e) when (e is InvalidDataException or FormatException or KeyNotFoundException)
		{
			// Skip an effect with invalid settings, so that the other effects of this skill still run.
			Log.Error($"Mechanism {Id} of skill {belongedSkill.SkillID}: {e.Message}");
			IsOver = true;
		}
	}

	protected virtual void ChangeConfig(IReadOnlyList<string> expressionLines) => Change(expressionLines, UsedByOpponent);

	protected static void Change(IReadOnlyList<string> lines, bool ofOpponent)
	{
		if (ofOpponent)
			GameConfigurations.Instance.ChangeOppConfig(lines, FunctionName);
		else
			GameConfigurations.Instance.ChangeMyConfig(lines, FunctionName);
	}

	/// <summary>
	/// Returns the tuning value with this name for the player who used the skill. The parameters of the effect, such as "animationName", are
	/// stored as tuning values, too.
	/// </summary>
	protected T? GetConig<T>(string key) =>
		UsedByOpponent ? GameConfigurations.Instance.GetOppConfig<T>(key) : GameConfigurations.Instance.GetMyConfig<T>(key);

	protected string GetText(string key) => GetConig<string>(key) ?? "";

	/// <summary>
	/// Converts a name from a skill's settings for the local client. In the settings, "myplayer" is always the player who uses the skill, so
	/// "myplayer" and "oppplayer" are swapped if the opponent uses it.
	/// </summary>
	public string FixSkillPrefix(string text)
	{
		const string Mine = "myplayer", Theirs = "oppplayer";
		text = text.ToLowerInvariant();
		if (!UsedByOpponent)
			return text;
		return text.StartsWith(Mine, StringComparison.Ordinal) ? text.Replace(Mine, Theirs)
			: text.StartsWith(Theirs, StringComparison.Ordinal) ? text.Replace(Theirs, Mine) : text;
	}

	/// <summary>Finds an anchor or an object in the scene by name. The name "myplayer" stands for the player who used the skill.</summary>
	protected Node? Find(string name) => Dummys.Instance.GetDummyByStr(FixSkillPrefix(name), true);

	/// <summary>
	/// Converts a percentage to a decimal number, both as text, for example "25%" to "0.25". Returns any other text unchanged.
	/// </summary>
	public static string FiltPercent(string text) => text.IndexOf('%') is >= 0 and var end
		? (ParseNumber(text[..end]) / 100).ToString(CultureInfo.InvariantCulture) : text;

	protected static float ParseNumber(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);

	/// <summary>Runs the effect's script, which can use the values of the skill's level as Param1 to Param4.</summary>
	protected void ApplyExpression()
	{
		if (Expression.Length == 0)
			return;
		List<string> lines = [];
		if (SkillManager.Instance.GetGrowthData(belongedSkill.SkillID, belongedSkill.SkillLevel) is { } growth)
			foreach (var (name, value) in new[] { ("Param1", growth.param1), ("Param2", growth.param2),
				("Param3", growth.param3), ("Param4", growth.param4) })
				if (FiltPercent(value) is { Length: > 0 } number)
					lines.Add(string.Create(CultureInfo.InvariantCulture, $"\tlocal {name}={ParseNumber(number)}"));
		foreach (var line in Expression.Split('\n', StringSplitOptions.RemoveEmptyEntries))
			lines.Add("\t" + line.Trim());
		ChangeConfig(lines);
		(UsedByOpponent ? oppPlayer : myPlayer)?.RecalEnhancedAbiliteis();
	}
}
