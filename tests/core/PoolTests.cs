/*
 * Tests two separate pools and the resource cache. ZT4.Client.ObjectPool stores nodes by template
 * path, whereas ZT4.ObjectPool creates them from a template registered for a PoolType.
 */
using Engine;
using ZT4;
using ZT4.Client;

namespace Tests;

public class PoolTests
{
	[Fact]
	public void The_object_pool_reuses_released_nodes_before_it_creates_new_ones()
	{
		using var game = new CoreUnderTest();
		const string Path = "UIPrefab/Logo";
		var pool = ZT4.Client.ObjectPool.Instance;
		var (first, second) = (pool.Pop(Path)!, pool.Pop(Path)!);
		Assert.True(first.Active);
		pool.Push(Path, first);
		pool.Push(Path, second);
		// Prepare fills the pool up to a total of 3, so with two released nodes it creates just
		// one.
		pool.Prepare(Path, 3);
		Assert.Equal(3, pool.CachedCount(Path));
		// Takes out the node that Prepare added last. The released ones follow in reverse order.
		pool.Pop(Path);
		Assert.Same(second, pool.Pop(Path));
		Assert.Same(first, pool.Pop(Path));
		// Push deactivated the node and Pop didn't activate it again, so callers must do that.
		Assert.False(first.Active);
		Assert.Null(pool.Pop("UIPrefab/Nothing"));
	}

	[Fact]
	public void The_object_pool_reloads_a_destroyed_template()
	{
		using var game = new CoreUnderTest();
		ResourceManager.Instance.Load<Node>("UIPrefab/Logo")!.Destroy();
		Assert.NotNull(ResourceManager.Instance.Load<Node>("UIPrefab/Logo").Live());
	}

	[Fact]
	public void Registering_a_template_in_the_object_pool_twice_keeps_the_first_one()
	{
		using var game = new CoreUnderTest();
		var pool = ZT4.ObjectPool.Instance;
		Assert.Null(pool.Get(PoolType.SkillGroove));
		pool.RegisterType(PoolType.SkillGroove, new Node("Slot"), 2);
		pool.RegisterType(PoolType.SkillGroove, new Node("Other"), 5);
		var pooledNode = pool.Get(PoolType.SkillGroove)!;
		Assert.Equal("Slot(Clone)", pooledNode.Name);
		game.RunFrames(3);
		pool.Release(PoolType.SkillGroove, pooledNode);
		Assert.Same(pooledNode, pool.Get(PoolType.SkillGroove));
		Assert.True(pool.Get(PoolType.SkillGroove)!.Active);
		// This is the third node in use at once, so the 2 given at registration is no upper limit.
		Assert.NotNull(pool.Get(PoolType.SkillGroove));
	}
}
