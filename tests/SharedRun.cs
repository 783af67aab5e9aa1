using Xunit.Abstractions;
using Xunit.Sdk;

namespace Tests;

/// <summary>
/// Divides a test run between several processes, because the engine has one world per process, so the tests of a process run one after the
/// other. Whenever a process has finished a test class, it takes one that no other process has started.
/// </summary>
static class SharedRun
{
	/// <summary>The folder in which the processes mark the classes they have taken. Null if a single process runs all tests.</summary>
	static readonly string? folder = Environment.GetEnvironmentVariable("SHARED_TEST_RUN");

	/// <summary>Takes a test class for this process. Returns false if another process has already taken it.</summary>
	static bool Take(ITestClass tests)
	{
		try
		{
			if (folder != null)
				File.Open(Path.Combine(folder, tests.Class.Name), FileMode.CreateNew).Dispose();
			return true;
		}
		catch (IOException) when (File.Exists(Path.Combine(folder!, tests.Class.Name)))
		{
			return false;
		}
	}

	/// <summary>Runs the test classes of a collection that no other process has taken.</summary>
	public sealed class CollectionRunner(ITestCollection collection, IEnumerable<IXunitTestCase> cases, IMessageSink sink, IMessageBus results,
		ITestCaseOrderer order, ExceptionAggregator errors, CancellationTokenSource cancellation)
		: XunitTestCollectionRunner(collection, cases, sink, results, order, errors, cancellation)
	{
		protected override Task<RunSummary> RunTestClassAsync(ITestClass testClass, IReflectionTypeInfo type,
			IEnumerable<IXunitTestCase> testCases) =>
			Take(testClass) ? base.RunTestClassAsync(testClass, type, testCases) : Task.FromResult(new RunSummary());
	}
}
