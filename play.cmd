@echo off
rem Starts the game, and builds it first if the source has changed. Arguments are passed to the game.
setlocal
set DOTNET_NOLOGO=1
where dotnet >nul 2>nul
if errorlevel 1 (
	echo Please install the .NET 10 SDK first. See README.md.
	pause
	exit /b 1
)
if not exist "%~dp0out" mkdir "%~dp0out"
rem The stamp's modification time is the start of the last successful build. Folders are compared too, because their time changes when
rem a file in them is deleted.
set "here=%~dp0"
if exist "%~dp0out\game\penalty.exe" if exist "%~dp0out\game\built" powershell -NoProfile -Command "Set-Location -LiteralPath $env:here; $last = (Get-Item out/game/built).LastWriteTime; exit @(@(Get-Item src, Directory.*.props) + @(Get-ChildItem src -Recurse) | Where-Object { $_.LastWriteTime -gt $last }).Count" && goto start
echo Building the game. The first time, this takes a minute or two ...
type nul >"%~dp0out\building"
rem Always build for x64, which ARM machines can run too. Include the runtime, because an ARM machine may only have the ARM version of it.
dotnet publish "%~dp0src\desktop" -c Release -r win-x64 --self-contained true -p:PublishReadyToRun=true -o "%~dp0out\game" -v q --nologo
if errorlevel 1 (
	pause
	exit /b 1
)
move /y "%~dp0out\building" "%~dp0out\game\built" >nul
:start
start "" "%~dp0out\game\penalty.exe" %*
