#:package QRCoder@1.8.1
#:property PublishAot=false

// Draws the two codes of "Share": ImportDirectoryBuildProps=false ImportDirectoryPackagesProps=false dotnet run art/ui/codes.cs
// Their addresses belong to nobody. Whoever offers the game for download lays codes of his own into the server's folder downloads/images.
using QRCoder;

var folder = Directory.CreateDirectory("content/server/images").FullName;
foreach (var name in (string[])["ios", "android"])
{
	using var code = QRCodeGenerator.GenerateQrCode($"https://example.com/penalty-duel/{name}", QRCodeGenerator.ECCLevel.M);
	File.WriteAllBytes(Path.Combine(folder, name + ".png"), new PngByteQRCode(code).GetGraphic(16));
}
