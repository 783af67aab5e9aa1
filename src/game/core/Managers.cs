using Google.Protobuf;

namespace ZT4.Client;

/// <summary>
/// The managers in the order in which they start and hear messages; they are let go of in reverse. One that starts may ask for
/// those above it only. Singletons that are not named here need no order: each is made when it is first asked for.
/// </summary>
static class Managers
{
	readonly record struct Manager(Type? Type, Action? Start, Action<IMessage>? Hear);

	static readonly Manager[] all =
	[
		Silent<ResourceManager>(),
		Silent<TextManager>(),
		Silent<TipTextManager>(),
		Silent<DebugViewManagaer>(),
		Silent<MessageDispatcher>(),
		Silent<ProfilerManager>(),
		Hearing<Partners>(),
		Hearing<Connection>(),
		Other(static m => EntityManager.Instance.ReciveMessage(m)),
		Other(static m => CameraManager.Instance?.ReciveMessage(m)),
		Hearing<DataCenter>(),
		Hearing<SkillManager>(),
		Hearing<StadiumManager>(),
		Hearing<PlayerLevelManager>(),
		Hearing<AdsManager>(),
		Hearing<EquipManager>(),
		Hearing<EmailManager>(),
		Hearing<StoreManager>(),
		Hearing<PayManager>(),
		Hearing<DailyTaskManager>(),
		Hearing<IapPackManager>(),
		Hearing<PVEManager>(),
		Hearing<ChatManager>(),
		Hearing<ActivityManager>(),
		Silent<ViewManager>() with { Hear = static m => ViewManager.Instance.DispatchMsg(m) },
		Hearing<ChestManager>(),
		Hearing<SimpleLog>(),
		Hearing<SpectatorManager>(),
		Hearing<LotteryManager>(),
		Hearing<GamingManager>(),
		Hearing<GameSceneManager>(),
		Hearing<StadiumBoards>(),
		Other(static m => Back3DCamera.inst?.ReciveMessage(m)),
		Silent<Game>(),
		Silent<FrameManager>(),
		Silent<LogicTickTaskManager>(),
		Silent<AnimationManager>(),
		Silent<Tips>(),
	];

	/// <summary>Whose turn it is while they start.</summary>
	static int? turn;

	/// <summary>A receiver sees a message after everyone above it has handled it.</summary>
	public static Action<IMessage>[] Receivers { get; } = [.. all.Select(static m => m.Hear).OfType<Action<IMessage>>()];

	static Manager Silent<T>() where T : Singleton<T>, new() => new(typeof(T), static () => _ = Singleton<T>.Instance, null);

	static Manager Hearing<T>() where T : Singleton<T>, IGameMessageReceiver, new() =>
		Silent<T>() with { Hear = static m => Singleton<T>.Instance.ReciveMessage(m) };

	static Manager Other(Action<IMessage> hear) => new(null, null, hear);

	public static void Start()
	{
		try
		{
			for (turn = 0; turn < all.Length; turn++)
				all[turn.Value].Start?.Invoke();
		}
		finally
		{
			turn = null;
		}
	}

	/// <summary>Throws for one that is asked for before its turn.</summary>
	public static void Expect(Type manager)
	{
		if (turn is { } now && Array.FindIndex(all, m => m.Type == manager) > now)
			throw new InvalidOperationException($"{all[now].Type?.Name} needs {manager.Name}, which starts later. Change their order.");
	}
}
