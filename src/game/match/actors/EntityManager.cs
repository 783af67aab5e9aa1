using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Contains all entities of the match, at most one of each type, and passes messages to them.</summary>
public sealed class EntityManager
{
	static EntityManager? instance;

	// Use a list instead of a dictionary to keep the order in which entities receive messages. A new entity takes the place of the one that
	// it replaces. The list only has a few dozen entries, so searching it is fast.
	readonly List<KeyValuePair<Etype, Entity>> entities = [];
	readonly Stack<List<KeyValuePair<Etype, Entity>>> snapshotPool = [];
	readonly Queue<Etype> pveTypes = new(Enumerable.Range((int)Etype.PveEntity1, 9).Select(t => (Etype)t));

	public static EntityManager Instance => instance ??= new();

	EntityManager() => Singletons.Register(static () => instance = null);

	int IndexOf(Etype type)
	{
		for (var i = 0; i < entities.Count; i++)
			if (entities[i].Key == type)
				return i;
		return -1;
	}

	/// <summary>Adds an entity, or replaces the existing entity of the same type.</summary>
	public void RegisterEntity(Entity entity)
	{
		var type = entity.GetEntityType();
		var index = IndexOf(type);
		if (index < 0)
			entities.Add(new(type, entity));
		else
			entities[index] = new(type, entity);
	}

	/// <summary>Returns the entity of a type, or null if there is none. The entity may already be destroyed, so check Gone.</summary>
	public Entity? GetEntity(Etype type) => IndexOf(type) is >= 0 and var index ? entities[index].Value : null;

	/// <summary>
	/// Removes an entity from the match. If a newer entity of the same type has replaced it, the newer one is removed instead. To avoid that,
	/// use <see cref="RemoveEntityIfExsit"/>.
	/// </summary>
	public void RemoveEntity(Entity entity) => RemoveEntity(entity.GetEntityType());

	public void RemoveEntityIfExsit(Entity entity)
	{
		if (GetEntity(entity.GetEntityType()) == entity)
			RemoveEntity(entity);
	}

	public void RemoveEntity(Etype type)
	{
		if (IndexOf(type) is >= 0 and var index)
			entities.RemoveAt(index);
	}

	public List<KeyValuePair<Etype, Entity>>.Enumerator GetEnumerator() => entities.GetEnumerator();

	public void ReciveMessage(IMessage message)
	{
		var snapshot = TakeSnapshot();
		foreach (var (type, entity) in snapshot)
			if (!entity.Gone && GetEntity(type) == entity)
				entity.ReciveMessage(message);
		ReturnSnapshot(snapshot);
	}

	/// <summary>
	/// Returns a copy of the entity list that stays valid while entities are added or removed. Give it back with <see cref="ReturnSnapshot"/>.
	/// </summary>
	internal List<KeyValuePair<Etype, Entity>> TakeSnapshot()
	{
		if (!snapshotPool.TryPop(out var snapshot))
			snapshot = [];
		snapshot.AddRange(entities);
		return snapshot;
	}

	internal void ReturnSnapshot(List<KeyValuePair<Etype, Entity>> snapshot)
	{
		snapshot.Clear();
		snapshotPool.Push(snapshot);
	}

	/// <summary>
	/// Returns an unused entity type for an object of a career level, or <see cref="Etype.None"/> if all nine are in use. Each object needs a
	/// type of its own.
	/// </summary>
	public Etype GetPveType()
	{
		if (pveTypes.TryDequeue(out var type))
			return type;
		Base.Log.Error("The career level has too many objects, so one was skipped");
		return Etype.None;
	}

	public void CollectPveType(Etype type) => pveTypes.Enqueue(type);
}
