global using Texts = Zt4Proto.Texts;
global using Xunit;

// The engine's world is one for the whole process, so the tests take turns. Only those that run the game in a process of its own
// name a collection, and play beside the others.
[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly)]
