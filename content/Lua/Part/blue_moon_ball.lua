function OnInit()
	play(self, "Effect_MoonBall")
end
