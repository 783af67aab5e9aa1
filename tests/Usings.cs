global using Texts = Zt4Proto.Texts;
global using Xunit;

// The engine has one world per process, so tests run one after the other. Only tests that start the game in a separate process belong to
// other collections and run in parallel.
[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly)]
