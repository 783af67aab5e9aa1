#:package QRCoder@1.8.1
#:property PublishAot=false

// Draws the two QR codes for "Share": ImportDirectoryBuildProps=false ImportDirectoryPackagesProps=false dotnet run art/ui/codes.cs
// The codes lead to example addresses. If you offer the game for download, put your own codes into the server's folder downloads/images.
using QRCoder;

var folder = Directory.CreateDirectory("content/server/images").FullName;
foreach (var name in (string[])["ios", "android"])
{
	using var code = QRCodeGenerator.GenerateQrCode($"https://example.com/penalty-duel/{name}", QRCodeGenerator.ECCLevel.M);
	File.WriteAllBytes(Path.Combine(folder, name + ".png"), new PngByteQRCode(code).GetGraphic(16));
}
