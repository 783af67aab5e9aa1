using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The things that take part in the match, one of each type. Every message of the game reaches all of them.</summary>
public sealed class EntityManager
{
	static EntityManager? instance;

	// A list, since a replaced entity keeps its turn; there are never more than a few dozen.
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

	/// <summary>Replaces one of the same type.</summary>
	public void RegisterEntity(Entity entity)
	{
		var type = entity.GetEntityType();
		var at = IndexOf(type);
		if (at < 0)
			entities.Add(new(type, entity));
		else
			entities[at] = new(type, entity);
	}

	/// <summary>Also one that was destroyed and not removed.</summary>
	public Entity? GetEntity(Etype type) => IndexOf(type) is >= 0 and var at ? entities[at].Value : null;

	/// <summary>Removes whatever stands under the entity's type.</summary>
	public void RemoveEntity(Entity entity) => RemoveEntity(entity.GetEntityType());

	public void RemoveEntityIfExsit(Entity entity)
	{
		if (GetEntity(entity.GetEntityType()) == entity)
			RemoveEntity(entity);
	}

	public void RemoveEntity(Etype type)
	{
		if (IndexOf(type) is >= 0 and var at)
			entities.RemoveAt(at);
	}

	public List<KeyValuePair<Etype, Entity>>.Enumerator GetEnumerator() => entities.GetEnumerator();

	/// <summary>Passes it on in the order in which the entities came. They may come and go meanwhile.</summary>
	public void ReciveMessage(IMessage message)
	{
		var walk = TakeSnapshot();
		foreach (var (type, entity) in walk)
			if (!entity.Gone && GetEntity(type) == entity)
				entity.ReciveMessage(message);
		ReturnSnapshot(walk);
	}

	/// <summary>A copy of the entries, safe to walk while others come and go. Hand it back with <see cref="ReturnSnapshot"/>.</summary>
	internal List<KeyValuePair<Etype, Entity>> TakeSnapshot()
	{
		if (!snapshotPool.TryPop(out var walk))
			walk = [];
		walk.AddRange(entities);
		return walk;
	}

	internal void ReturnSnapshot(List<KeyValuePair<Etype, Entity>> walk)
	{
		walk.Clear();
		snapshotPool.Push(walk);
	}

	/// <summary>A free type for something that a career level makes; <see cref="Etype.None"/> when all nine are in use.</summary>
	public Etype GetPveType()
	{
		if (pveTypes.TryDequeue(out var type))
			return type;
		Base.Log.Error("Too many objects in this career task: one was skipped");
		return Etype.None;
	}

	public void CollectPveType(Etype type) => pveTypes.Enqueue(type);
}
