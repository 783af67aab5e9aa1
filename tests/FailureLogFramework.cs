/*
 * Runs the tests through xUnit's own classes, but puts a Listener between the tests and the place
 * where their results go. CreateExecutor returns an Executor, which starts a Runner, which gives
 * each test collection a new Listener. The Listener subscribes to the log, empties its queue when
 * a test starts, and copies the queue into the result when a test fails. Other results pass
 * through unchanged, so their log lines aren't shown.
 */
using System.Reflection;
using Base;
using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestFramework("Tests.FailureLogFramework", "Tests")]

namespace Tests;

/// <summary>
/// Shows the log output of a test only if the test fails. Many tests cause errors on purpose, which would hide real ones.
/// </summary>
public sealed class FailureLogFramework(IMessageSink sink) : XunitTestFramework(sink)
{
	protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assemblyName) =>
		new Executor(assemblyName, SourceInformationProvider, DiagnosticMessageSink);

	sealed class Executor(AssemblyName name, ISourceInformationProvider sources, IMessageSink sink) : XunitTestFrameworkExecutor(name, sources, sink)
	{
		protected override async void RunTestCases(IEnumerable<IXunitTestCase> testCases, IMessageSink executionMessageSink,
			ITestFrameworkExecutionOptions executionOptions)
		{
			// The run must be awaited here, because the runner is disposed as soon as the method
			// ends.
			using var runner = new Runner(TestAssembly, testCases, DiagnosticMessageSink, executionMessageSink, executionOptions);
			await runner.RunAsync();
		}
	}

	sealed class Runner(ITestAssembly tests, IEnumerable<IXunitTestCase> cases, IMessageSink sink, IMessageSink results,
		ITestFrameworkExecutionOptions options)
		: XunitTestAssemblyRunner(tests, cases, sink, results, options)
	{
		protected override async Task<RunSummary> RunTestCollectionAsync(IMessageBus messageBus, ITestCollection testCollection,
			IEnumerable<IXunitTestCase> testCases, CancellationTokenSource cancellationTokenSource)
		{
			using var listener = new Listener(messageBus);
			return await new SharedRun.CollectionRunner(testCollection, testCases, DiagnosticMessageSink, listener, TestCaseOrderer,
				new(Aggregator), cancellationTokenSource).RunAsync();
		}
	}

	/// <summary>Collects the log output of the current test, and adds it to the test's result if it fails.</summary>
	sealed class Listener : IMessageBus
	{
		const int MaxLines = 200;

		readonly IMessageBus results;
		readonly Queue<string> lines = [];

		public Listener(IMessageBus results)
		{
			this.results = results;
			Log.Written += AddLine;
		}

		void AddLine(string kind, string text)
		{
			lock (lines)
			{
				// The 201st line pushes out the oldest one, so a failure shows the last 200 lines
				// before it.
				lines.Enqueue($"{kind}: {text}");
				if (lines.Count > MaxLines)
					lines.Dequeue();
			}
		}

		public bool QueueMessage(IMessageSinkMessage message)
		{
			lock (lines)
				if (message is ITestStarting)
					lines.Clear();
				else if (message is ITestFailed failed)
					message = new TestFailed(failed.Test, failed.ExecutionTime, string.Join('\n', [failed.Output, .. lines]), failed.ExceptionTypes,
						failed.Messages, failed.StackTraces, failed.ExceptionParentIndices);
			return results.QueueMessage(message);
		}

		/// <summary>
		/// Without this, the log's event would keep the listener alive and go on filling its queue
		/// after the collection has ended.
		/// </summary>
		public void Dispose() => Log.Written -= AddLine;
	}
}
