using Google.Protobuf;

namespace ZT4.Client;

/// <summary>
/// Lists the game's managers in the order in which they start and receive messages. While a manager starts, it can only use managers that
/// are listed above it.
/// </summary>
static class Managers
{
	readonly record struct Manager(Type? Type, Action? Start, Action<IMessage>? Receive);

	static readonly Manager[] all =
	[
		WithoutMessages<ResourceManager>(),
		WithoutMessages<TextManager>(),
		WithoutMessages<TipTextManager>(),
		WithoutMessages<DebugViewManagaer>(),
		WithoutMessages<MessageDispatcher>(),
		WithoutMessages<ProfilerManager>(),
		Receiving<Partners>(),
		Receiving<Connection>(),
		ReceiveOnly(static m => EntityManager.Instance.ReciveMessage(m)),
		ReceiveOnly(static m => CameraManager.Instance?.ReciveMessage(m)),
		Receiving<DataCenter>(),
		Receiving<SkillManager>(),
		Receiving<StadiumManager>(),
		Receiving<PlayerLevelManager>(),
		Receiving<AdsManager>(),
		Receiving<EquipManager>(),
		Receiving<EmailManager>(),
		Receiving<StoreManager>(),
		Receiving<PayManager>(),
		Receiving<DailyTaskManager>(),
		Receiving<IapPackManager>(),
		Receiving<PVEManager>(),
		Receiving<ChatManager>(),
		Receiving<ActivityManager>(),
		WithoutMessages<ViewManager>() with { Receive = static m => ViewManager.Instance.DispatchMsg(m) },
		Receiving<ChestManager>(),
		Receiving<SimpleLog>(),
		Receiving<SpectatorManager>(),
		Receiving<LotteryManager>(),
		Receiving<GamingManager>(),
		Receiving<GameSceneManager>(),
		Receiving<StadiumBoards>(),
		ReceiveOnly(static m => Back3DCamera.inst?.ReciveMessage(m)),
		WithoutMessages<Game>(),
		WithoutMessages<FrameManager>(),
		WithoutMessages<LogicTickTaskManager>(),
		WithoutMessages<AnimationManager>(),
		WithoutMessages<Tips>(),
	];

	/// <summary>While the game starts, the index of the manager class that is being initialised. Null after that.</summary>
	static int? startingIndex;

	/// <summary>The message handlers of all managers, in the order in which they are called.</summary>
	public static Action<IMessage>[] Receivers { get; } = [.. all.Select(static m => m.Receive).OfType<Action<IMessage>>()];

	static Manager WithoutMessages<T>() where T : Singleton<T>, new() => new(typeof(T), static () => _ = Singleton<T>.Instance, null);

	static Manager Receiving<T>() where T : Singleton<T>, IGameMessageReceiver, new() =>
		WithoutMessages<T>() with { Receive = static m => Singleton<T>.Instance.ReciveMessage(m) };

	static Manager ReceiveOnly(Action<IMessage> receive) => new(null, null, receive);

	public static void Start()
	{
		try
		{
			for (startingIndex = 0; startingIndex < all.Length; startingIndex++)
				all[startingIndex.Value].Start?.Invoke();
		}
		finally
		{
			startingIndex = null;
		}
	}

	/// <summary>Throws an exception if one manager uses another that hasn't started yet.</summary>
	public static void CheckStartOrder(Type manager)
	{
		if (startingIndex is { } index && Array.FindIndex(all, m => m.Type == manager) > index)
			throw new InvalidOperationException($"{all[index].Type?.Name} needs {manager.Name}, which starts later. Change their order.");
	}
}
