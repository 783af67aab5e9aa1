global using Xunit;

// The engine's world is one for the whole process, so the tests take turns.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
