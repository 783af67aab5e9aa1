/*
 * Renders UI templates to PNG files from the command line. The arguments set size, background,
 * folder and language, and whatever isn't an option is taken as a template. After the game's
 * assets and texts are loaded, each template is copied onto its own canvas, laid out, saved and
 * cleared away.
 */
using Engine;
using Paint;
using ZT4.Client;

// Paints templates without a window, to be looked at beside the pictures in art/ui/screens:
// dotnet run --project tests/paint -- [--size 1280x720] [--ground picture] [--out folder] [--language 0…16] [--sheet] UIPrefab/Views/Main/MainView ...
var root = AppContext.BaseDirectory.Split($"{Path.DirectorySeparatorChar}out{Path.DirectorySeparatorChar}")[0];
string folder = Path.Combine(root, "out", "paint"), ground = Path.Combine(root, "art/ui/screens/pictures/hub.jpg");
var language = 0;
var sheet = false;
List<string> templates = [], pictures = [];
Screen.SetSize(1280, 720);
for (var i = 0; i < args.Length; i++)
	switch (args[i])
	{
		case "--size":
			var size = args[++i].Split('x');
			Screen.SetSize(int.Parse(size[0]), int.Parse(size[1]));
			break;
		case "--ground": ground = args[++i]; break;
		case "--out": folder = args[++i]; break;
		case "--language": language = int.Parse(args[++i]); break;
		case "--sheet": sheet = true; break;
		default: templates.Add(args[i]); break;
	}

Assets.Open(Path.Combine(root, "content"));
Template.Register(typeof(GameProgram).Assembly);
Stored.Open(Directory.CreateTempSubdirectory("paint-").FullName);
TextManager.Instance.Initial();
TextManager.Instance.currentLangType = language;
foreach (var template in templates)
{
	var canvas = Canvas.Create();
	// A template may be a path to a file or the name of an asset. One that can't be found is
	// skipped without a picture.
	var found = File.Exists(template) ? Template.Read(template, Path.GetFileNameWithoutExtension(template)) : Assets.Load<Node>(template);
	if (found?.Copy(canvas.Node) is not { } node)
		continue;
	node.MakeRect().Stretch();
	node.Active = true;
	// Runs one frame in which no time passes, before the canvas is painted.
	World.Frame(0);
	// For example, "UIPrefab/Views/Main/MainView" becomes "Views-Main-MainView.png".
	var file = Path.Combine(folder, template.Replace("UIPrefab/", "").Replace(".xml", "").Trim('/').Replace('/', '-') + ".png");
	CanvasPicture.Save(canvas, file, ground);
	pictures.Add(file);
	World.Clear();
}
if (sheet && pictures.Count > 1)
	Sheet.Save(pictures, Path.Combine(folder, "sheet.png"));
Console.WriteLine(sheet ? Path.Combine(folder, "sheet.png") : string.Join('\n', pictures));
